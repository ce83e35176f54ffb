/*
 * Turns each question or report into one web request, handed to m_webHandler, and passes the
 * answer on through a callback. MakeRequest joins address, type and callback, and Read turns a
 * reply into a record. Both queries answer with an empty optional when nothing usable came, both
 * posts with a plain yes or no. Nothing is kept between calls and nothing is sent twice, so
 * repeating is up to the caller.
 */
#include "bonuses/gifts/ReferralService.h"

#include "core/JSONHelper.h"
#include "core/web/WebAnswer.h"
#include "engine/platform/Url.h"

namespace {

struct GetCompletionsResponse {
  std::optional<int> completions;
  JSON_RECORD(GetCompletionsResponse, completions)
};

std::shared_ptr<WebRequest> MakeRequest(const std::string& url, VexoRequestType type,
                                        std::function<void(const WebResponse&)> onComplete) {
  auto request = std::make_shared<WebRequest>(
      url,
      [onComplete = std::move(onComplete)](const WebResponse& response, const WebRequest&) { onComplete(response); });
  request->sendType = type;
  return request;
}

// A failed request and a failed parse look the same to the caller: both give nullopt.
template <class T>
std::optional<T> Read(const WebResponse& response) {
  return response.Success ? JSONHelper::Parse<std::optional<T>>(response.ResponseText) : std::nullopt;
}

}  // namespace

void ReferralService::QueryReferralLink(std::function<void(const std::optional<GetReferralLinkResponse>&)> onComplete) {
  m_webHandler(MakeRequest(m_baseURL + "/referrer/link", VexoRequestType::GET,
                           [onComplete](auto& response) { onComplete(Read<GetReferralLinkResponse>(response)); }));
}

void ReferralService::QueryCompletions(std::function<void(std::optional<int>)> onComplete) {
  m_webHandler(MakeRequest(m_baseURL + "/referrer/completions", VexoRequestType::GET, [onComplete](auto& response) {
    const auto reply = Read<GetCompletionsResponse>(response);
    // A reply without the number stays nullopt and doesn't become 0, which would mean that nobody
    // has come.
    onComplete(reply ? reply->completions : std::nullopt);
  }));
}

void ReferralService::PostCompletion(OnDone onComplete) {
  m_webHandler(MakeRequest(m_baseURL + "/referee/completion", VexoRequestType::POST,
                           [onComplete](auto& response) { onComplete(IsAccepted(response)); }));
}

void ReferralService::PostReferralCode(const std::string& referralCode, OnDone onComplete) {
  const auto url = engine::UrlOf(m_baseURL, {"referee", "code", referralCode});
  // No request leaves when no address can be made of the code, so the callback is told here,
  // before the function returns.
  if (!url) return onComplete(false);
  m_webHandler(
      MakeRequest(*url, VexoRequestType::POST, [onComplete](auto& response) { onComplete(IsAccepted(response)); }));
}
