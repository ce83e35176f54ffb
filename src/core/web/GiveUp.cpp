/*
 * Wraps a send function in another one that gives the request a time limit or a least patience
 * before passing it on.
 */
#include "core/web/GiveUp.h"

#include "core/VexoTimer.h"
#include "core/web/WebRequest.h"

WebSend GiveUpAfter(float seconds, WebSend webSend) {
  return [seconds, webSend = std::move(webSend)](std::shared_ptr<WebRequest> request) {
    if (!request->OnComplete) return webSend(std::move(request));
    auto waiting = std::make_shared<WebRequest::Callback>(std::move(request->OnComplete));
    request->OnComplete = [waiting](const WebResponse& response, const WebRequest& asked) {
      // Answer and timeout share this one callback. The first takes it and leaves null, so the
      // other finds nothing to call.
      if (const auto onComplete = std::exchange(*waiting, nullptr)) onComplete(response, asked);
    };
    VexoTimer::SetRealTimeTimeout(seconds,
                                  [request] { request->OnComplete(WebResponse(false, std::nullopt, ""), *request); });
    webSend(request);
  };
}

WebSend WaitAtLeast(int seconds, WebSend webSend) {
  return [seconds, webSend = std::move(webSend)](std::shared_ptr<WebRequest> request) {
    request->leastPatience = seconds;
    webSend(std::move(request));
  };
}
