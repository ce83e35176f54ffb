// The client of the referral service.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/VexoController.h"
#include "core/WebSend.h"
#include "engine/base/Record.h"

struct GetReferralLinkResponse {
  std::string link;  // to share
  std::string code;  // by which the player is known to those who come by it
  JSON_RECORD(GetReferralLinkResponse, link, code)
};

class ReferralService : public VexoController {
 public:
  using OnDone = std::function<void(bool success)>;
  ReferralService(WebSend webHandler, std::string baseURL)
      : m_webHandler(std::move(webHandler)), m_baseURL(std::move(baseURL)) {}

  void QueryReferralLink(std::function<void(const std::optional<GetReferralLinkResponse>&)> onComplete);
  void QueryCompletions(std::function<void(std::optional<int> completions)> onComplete);  // guests who came far enough
  void PostCompletion(OnDone onComplete);
  void PostReferralCode(const std::string& referralCode, OnDone onComplete);

 private:
  const WebSend m_webHandler;
  const std::string m_baseURL;
};
