/*
 * Builds a request completely in its constructor: address first, then parameters into body or
 * query, then headers, and the signature last because it covers path, query and body. Later
 * SetHandler attaches a fetch, from which text, error and headers are read. Text and error are
 * kept once read, and a value set by hand takes precedence over the fetch's.
 */
#include "core/web/VexoRequest.h"

#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/device/VexoDevice.h"
#include "engine/base/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Url.h"

namespace {

// Takes off all slashes at the end, so a path of "/" alone becomes empty.
std::string WithoutEndSlashes(std::string text) {
  while (text.ends_with('/')) text.pop_back();
  return text;
}

// "5 Mar 2019 07:04:09.123"
std::string SignatureDate(engine::DateTime utc) {
  static constexpr const char* kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                            "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  auto parts = utc.GetParts();
  return fmt::format("{} {} {:04} {:02}:{:02}:{:02}.{:03}", parts.day, kMonths[parts.month - 1], parts.year, parts.hour,
                     parts.minute, parts.second, parts.ticks / (engine::TimeSpan::kPerSecond / 1000));
}

}  // namespace

std::function<void(VexoRequest&, VexoRequest::Parameters&)> VexoRequest::CONFIGURE_REQUEST_PARAMETERS;

VexoRequest::VexoRequest(const std::string& baseHost, std::string pathOrUrl, VexoRequestType type,
                         Parameters parameters, const std::optional<Signer>& signer, const Headers& headers,
                         Callback onComplete)
    : m_Path(std::move(pathOrUrl)), m_requestType(type), m_onComplete(std::move(onComplete)) {
  // Runs first so that changes to m_Path and the parameters still count. Headers set here would be
  // lost, as m_Headers is assigned further down.
  if (CONFIGURE_REQUEST_PARAMETERS) CONFIGURE_REQUEST_PARAMETERS(*this, parameters);
  SetAddress(baseHost);
  if (type == VexoRequestType::POST) {
    m_VxoSignaturePostData = engine::JsonText(parameters);
    m_PostData = m_VxoSignaturePostData;
  } else {
    // The signed path gets the same query as the address, since without a body this is where the
    // signature covers the parameters.
    m_VxoSignaturePath = AddQueryString(m_VxoSignaturePath, parameters);
    m_Url = AddQueryString(m_Url, parameters);
  }
  m_Headers = {{"Accept", "application/json"},
               {"Content-Type", "application/json"},
               {"User-Agent", VexoDevice::UserAgentString()}};
  // The caller's headers replace the defaults of the same name; the signature headers come later
  // and replace both.
  for (auto& [name, value] : headers) m_Headers[name] = value;
  if (signer) AddVxoSignatureHeaders(*signer);
}

void VexoRequest::SetAddress(const std::string& baseHost) {
  // A full address ignores the base host. Otherwise the base ends in a slash and the path starts
  // without one, so that the base's own path is kept: "/v1" and "/users/" make "/v1/users".
  auto url = IsFullUrl(m_Path) ? engine::Url::Parse(m_Path)
                               : engine::Url::Parse(EnsureRelative(m_Path), NormalizeBaseHost(baseHost));
  // The constructor carries on after this, so Error() has to be asked before m_Url is used.
  if (!url) return SetError("Invalid URL: " + m_Path);
  m_VxoSignaturePath = WithoutEndSlashes(url->path);
  m_Url = WithoutEndSlashes(url->text);
}

void VexoRequest::AddVxoSignatureHeaders(const Signer& signer) {
  std::string date = SignatureDate(signer.timestamp.ToUtc());
  m_Headers["Legacy-Authorization"] =
      VxoHeader(signer.identity, m_VxoSignaturePath + date + m_VxoSignaturePostData + signer.identity + signer.key);
  m_Headers["Vexo-Date"] = date;
}

std::string VexoRequest::VxoHeader(const std::string& identity, const std::string& data) {
  return "VXO " + identity + ":" + engine::Base64Encode(engine::Sha1(data));
}

std::string VexoRequest::NormalizeBaseHost(std::string host) {
  if (!IsFullUrl(host)) host = "http://" + host;
  return host.ends_with('/') ? host : host + "/";
}

std::string VexoRequest::EnsureRelative(std::string path) {
  // For a text of slashes alone nothing is found, and the erase empties it.
  path.erase(0, path.find_first_not_of('/'));
  return path;
}

std::string VexoRequest::AddQueryString(const std::string& path, const Parameters& parameters) {
  if (parameters.empty()) return path;
  // A path that has a query already is extended: "a?x=1" with y = 2 gives "a?x=1&y=2".
  return path + (path.find('?') == path.npos ? "?" : "&") + QueryString(parameters);
}

std::string VexoRequest::QueryString(const Parameters& parameters) {
  if (parameters.is_null()) return "dummy=data";
  std::string query;
  for (auto& [name, value] : parameters.items()) {
    // Null values are left out together with their separator: a = 1, b = null, c = 2 gives
    // "a=1&c=2".
    if (value.is_null()) continue;
    if (!query.empty()) query += '&';
    query += engine::FormEncode(name) + "=" + engine::FormEncode(DictionaryExtensions::TextForm(value));
  }
  return query;
}

std::optional<std::string> VexoRequest::Text() {
  if (wwwText || !m_Www) return wwwText;
  std::string text = m_Www->text();
  // Text of a fetch still running is returned but not kept, so a later call sees the rest.
  if (m_Www->isDone()) wwwText = text;
  return text;
}

std::string VexoRequest::GetBytes() const { return m_Www ? m_Www->GetBytes() : ""; }

std::optional<std::string> VexoRequest::Error() {
  if (!wwwError && m_Www) wwwError = m_Www->error();
  return wwwError;
}

const engine::WebFetch::Headers* VexoRequest::ResponseHeaders() const {
  return m_Www ? m_Www->responseHeaders() : nullptr;
}

engine::JsonValue VexoRequest::json() {
  // Without a fetch even an overridden text is passed over. An empty text is parsed as an empty
  // object.
  std::string text = m_Www ? Text().value_or("") : "";
  return JSONHelper::ParseLegacy(text.empty() ? "{}" : text);
}

// A request that has no fetch yet counts as failed too.
bool VexoRequest::HasError() { return !m_Www || m_bInternalError || !Error().value_or("").empty(); }

VexoRequest VexoRequest::Clone() const {
  VexoRequest clone = *this;
  clone.wwwText.reset();
  clone.wwwError.reset();
  clone.m_bInternalError = false;
  return clone;
}

void VexoRequest::RequestComplete(bool success) {
  if (!m_onComplete) return;
  try {
    // A callback that throws runs a second time, with false, so whatever it did before throwing
    // can happen twice.
    m_onComplete(success, this);
  } catch (const std::exception& error) {
    engine::LogError("{}", error.what());
    engine::Guard("A request's callback failed twice", [&] { m_onComplete(false, this); });
  }
}
