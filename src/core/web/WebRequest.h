// What services say to the web and hear from it. Each endpoint is a small record of its own:
//
//   struct ServerTimeRequest : WebRequest {
//     ServerTimeRequest(const std::string& url, Callback onComplete) : WebRequest(url, std::move(onComplete)) {
//       sendType = VexoRequestType::GET;
//     }
//   };
//   m_webSend(std::make_shared<ServerTimeRequest>(url, engine::Bind(this, [this](auto& response, auto&) { ... })));
//
// The answer comes once: in a later frame, or before the send returns when the game is offline. Only a game that ends
// first gives none.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/WebSend.h"
#include "engine/base/JsonValue.h"

enum class VexoRequestType { GET = 0, POST = 1 };

// The body of a failed reply.
struct VexoErrorData {
  int status = 0;
  std::string error;
  std::string message;
  std::string path;
  int vexoStatus = -1;  // the service's own code
  std::string vexoMessage;
  JSON_RECORD(VexoErrorData, status, error, message, path, vexoStatus, vexoMessage)
};

struct WebResponse {
  WebResponse(bool success, std::optional<std::string> responseText, std::string bytes);
  std::string GetError() const { return ErrorData ? ErrorData->message : "Unknown failure"; }
  int GetVexoErrorCode() const { return ErrorData ? ErrorData->vexoStatus : -1; }

  bool Success;
  std::optional<std::string> ResponseText;  // none when the game was offline
  std::optional<VexoErrorData> ErrorData;   // of a failure whose reply says more
  std::string Bytes;
};

struct WebRequest {
  using Callback = std::function<void(const WebResponse&, const WebRequest&)>;
  WebRequest(std::string url, Callback onComplete) : OnComplete(std::move(onComplete)), endpointUrl(std::move(url)) {}

  // Whoever doesn't hear the answer may send the same once more with the same key: it is carried out once.
  void SetKey(const std::string& key) {
    if (!key.empty()) m_headers["Idempotency-Key"] = key;
  }

  VexoRequestType sendType = VexoRequestType::POST;
  engine::JsonValue m_headers = engine::JsonValue::object();
  engine::JsonValue m_parameters = engine::JsonValue::object();  // the query of a GET, the JSON body of a POST
  Callback OnComplete;
  std::string endpointUrl;
  int leastPatience = 0;  // seconds that it waits for an answer, also while others are given less
};
