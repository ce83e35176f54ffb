/*
 * Sends a player's letter as a web request and judges the outcome by the case id in the reply.
 * SendFeedback builds the request together with its callback and hands it to m_WebSend; the
 * callback parses the JSON and tells the caller.
 */
#include "accounts/support/HDKController.h"

#include "core/JSONHelper.h"
#include "core/web/WebRequest.h"
#include "engine/base/Log.h"

namespace {

struct HDKResponse {
  std::string caseId, userId;
  JSON_RECORD(HDKResponse, caseId, userId)
};

}  // namespace

HDKController::HDKController(std::string endpoint, std::string gameName, std::string appVersion,
                             std::function<std::string()> getUserID, WebSend webSend)
    : m_endpoint(std::move(endpoint)),
      m_GameName(std::move(gameName)),
      m_AppVersion(std::move(appVersion)),
      m_GetUserID(std::move(getUserID)),
      m_WebSend(std::move(webSend)) {}

void HDKController::SendFeedback(const std::string& name, const std::string& email, const std::string& feedback,
                                 const std::string& category, const std::string& subject, OnComplete onComplete) {
  // The callback captures onComplete and not this, so the answer may come after the controller is
  // gone.
  auto request = std::make_shared<WebRequest>(m_endpoint, [onComplete](const WebResponse& response, const WebRequest&) {
    // The text of a failed response isn't given to the parser, so an error body can't pass for an
    // opened case.
    const auto reply = JSONHelper::Parse<HDKResponse>(response.Success ? response.ResponseText : std::nullopt);
    if (response.Success && reply.caseId.empty())
      engine::LogError("Error HDK did not register your request because of bad parameter data.");
    if (onComplete) onComplete(reply.caseId.empty(), response.ResponseText.value_or(""));
  });
  request->m_parameters = {
      {"name", name},       {"email", email},   {"guid", m_GetUserID()},   {"category", category},
      {"subject", subject}, {"text", feedback}, {"game_name", m_GameName}, {"platform", "android"}};
  // Added after the assignment above, which replaces the whole set of parameters.
  if (!m_AppVersion.empty()) request->m_parameters["version"] = m_AppVersion;
  m_WebSend(std::move(request));
}
