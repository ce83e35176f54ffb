/*
 * Wraps one engine fetch and holds its body and headers back until it is done. Asked earlier, or
 * after the fetch was disposed of, it gives empty values, and only the text accessor logs that as
 * an error. A canned outcome has no fetch behind it, so its status is empty.
 */
#include "core/web/VexoWWW.h"

#include "engine/base/Guid.h"
#include "engine/base/Log.h"

VexoWWW::VexoWWW(const std::string& url, const std::optional<std::string>& body, const Headers& headers, int patience)
    : requestID("VexoWWW_" + engine::NewGuid()),
      Www(std::make_unique<engine::WebFetch>(
          engine::WebFetch::Request{.url = url, .body = body, .headers = headers, .patience = patience})) {}

std::string VexoWWW::text() const {
  if (!Www) {
    engine::LogError("Error accessing WWW text from null request");
    return "";
  }
  if (isDone()) return Www->Body();
  engine::LogError("Error accessing WWW text before it's complete, returning error string if available");
  return Www->Error().value_or("");
}

std::string VexoWWW::GetBytes() const { return isDone() ? Www->Body() : ""; }
std::optional<std::string> VexoWWW::error() const { return Www ? Www->Error() : std::nullopt; }
bool VexoWWW::isDone() const { return Www && Www->IsDone(); }
const engine::WebFetch::Headers* VexoWWW::responseHeaders() const { return isDone() ? &Www->ReplyHeaders() : nullptr; }

std::deque<MockResult> WwwWrapper::NextResults;

std::string WwwWrapper::status() const {
  auto* headers = Www ? Www->responseHeaders() : nullptr;
  auto found = headers ? headers->find("STATUS") : engine::WebFetch::Headers::const_iterator();
  if (!headers || found == headers->end()) return "";
  std::string line = found->second;
  // In "HTTP/1.1 200 OK" the spaces are at 8 and 12, so three characters from 9 on are taken.
  // Without a second space, substr stops at the line's end.
  auto start = line.find(' ');
  return start == line.npos ? "" : line.substr(start + 1, line.find(' ', start + 1) - start - 1);
}
