/*
 * Leaves taking addresses apart to libcurl and does the encoding here. UrlOf builds on
 * PathSegment, and that on FormEncode, so the choice of plain characters is made in one place.
 */
#include "engine/platform/Url.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <memory>

namespace engine {

namespace {

std::optional<std::string> Part(CURLU* url, CURLUPart part, unsigned flags = 0) {
  char* text = nullptr;
  if (curl_url_get(url, part, &text, flags) != CURLUE_OK) return {};
  std::string copy = text;
  curl_free(text);
  return copy;
}

}  // namespace

std::optional<Url> Url::Parse(const std::string& text, const std::string& base) {
  std::unique_ptr<CURLU, void (*)(CURLU*)> parts(curl_url(), curl_url_cleanup);
  constexpr unsigned kEncode = CURLU_URLENCODE | CURLU_ALLOW_SPACE;
  if (!base.empty() && curl_url_set(parts.get(), CURLUPART_URL, base.c_str(), kEncode) != CURLUE_OK) return {};
  if (curl_url_set(parts.get(), CURLUPART_URL, text.c_str(), kEncode) != CURLUE_OK) return {};
  // Only the path is decoded, so a "%2F" in it can't be told from a real slash any more; the whole
  // text keeps the difference.
  auto whole = Part(parts.get(), CURLUPART_URL), host = Part(parts.get(), CURLUPART_HOST),
       path = Part(parts.get(), CURLUPART_PATH, CURLU_URLDECODE);
  if (!whole || !host || !path) return {};
  return Url{*whole, *host, *path};
}

bool IsOnThisMachine(const std::string& address) {
  const auto url = Url::Parse(address);
  return url && (url->host == "localhost" || url->host == "[::1]" || url->host.starts_with("127."));
}

std::string FormEncode(std::string_view text) {
  std::string encoded;
  // Unsigned, so that bytes above 127 give two digits each: "ä" in UTF-8 becomes "%C3%A4".
  for (unsigned char c : text) {
    bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_' ||
                 c == '.' || c == '~';
    if (plain) {
      encoded += char(c);
    } else if (c == ' ') {
      encoded += '+';
    } else {
      encoded += fmt::format("%{:02X}", c);
    }
  }
  return encoded;
}

std::optional<std::string> PathSegment(std::string_view text) {
  if (text == "." || text == "..") return {};
  std::string encoded = FormEncode(text);
  // A real plus is "%2B" by now, so each '+' left was a space: "a+b c" gives "a%2Bb%20c".
  for (std::size_t at = 0; (at = encoded.find('+', at)) != encoded.npos;) encoded.replace(at, 1, "%20");
  return encoded;
}

std::optional<std::string> UrlOf(std::string base, const std::vector<std::string>& steps) {
  for (auto& step : steps) {
    const auto segment = PathSegment(step);
    if (!segment || segment->empty()) return {};
    base += "/" + *segment;
  }
  return base;
}

}  // namespace engine
