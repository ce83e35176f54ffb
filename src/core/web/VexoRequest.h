// One request of the web layer: address, body, headers and signature as they are sent, and its reply once there is one.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/web/VexoWWW.h"
#include "core/web/WebRequest.h"
#include "engine/base/DateTime.h"

class VexoRequest {
 public:
  using Headers = VexoWWW::Headers;
  using Parameters = engine::JsonValue;  // an object, or null
  // The request is none when there was no address at all.
  using Callback = std::function<void(bool success, VexoRequest* request)>;

  struct Signer {
    std::string key;
    std::string identity;
    engine::DateTime timestamp;
  };
  // An address that isn't valid is told by Error().
  VexoRequest(const std::string& baseHost, std::string pathOrUrl, VexoRequestType type, Parameters parameters,
              const std::optional<Signer>& signer, const Headers& headers, Callback onComplete);

  // May change what is sent before address and body are made of it.
  static std::function<void(VexoRequest&, Parameters&)> CONFIGURE_REQUEST_PARAMETERS;

  std::optional<std::string> Text();  // none without a fetch
  std::string GetBytes() const;
  std::optional<std::string> Error();
  void SetError(std::string text) { wwwError = std::move(text); }
  const engine::WebFetch::Headers* ResponseHeaders() const;  // none until there is a reply
  engine::JsonValue json();
  bool HasError();
  std::optional<std::string> GetResponse() { return Text(); }
  void OverrideResponse(std::string text) { wwwText = std::move(text); }
  void SetHandler(std::shared_ptr<VexoWWW> fetch) { m_Www = std::move(fetch); }
  const std::shared_ptr<VexoWWW>& GetHandler() const { return m_Www; }
  VexoRequest Clone() const;  // with the same fetch; what was read or replaced is read again

  // Tells the caller. One that throws is told again, that it failed.
  void RequestComplete(bool success);

  static bool IsFullUrl(const std::string& text) { return text.find("://") != text.npos; }
  static std::string NormalizeBaseHost(std::string host);
  static std::string EnsureRelative(std::string path);
  static std::string AddQueryString(const std::string& path, const Parameters& parameters);
  static std::string QueryString(const Parameters& parameters);
  static std::string VxoHeader(const std::string& identity, const std::string& data);

  std::string m_Path;  // as the caller gave it
  std::string m_Url;
  std::optional<std::string> m_PostData;  // none for a GET
  Headers m_Headers;
  VexoRequestType m_requestType;
  std::string m_VxoSignaturePath;
  std::string m_VxoSignaturePostData;
  bool m_bInternalError = false;

 private:
  void SetAddress(const std::string& baseHost);
  void AddVxoSignatureHeaders(const Signer& signer);

  std::shared_ptr<VexoWWW> m_Www;
  Callback m_onComplete;
  std::optional<std::string> wwwText;
  std::optional<std::string> wwwError;
};
