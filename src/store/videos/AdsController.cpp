#include "store/videos/AdsController.h"

#include "analytics/CasualTallix.h"
#include "core/CasualGame.h"
#include "core/device/VexoSettings.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"

using State = AdsController::AdShowState;

const char* AdsController::WhyNot() const {
  if (!m_game.m_features->GetValue("platform_video_ads")) return "IsFeatureEnabled(platform_video_ads)";
  if (!m_game.IsOnlineAndTimeValid()) return "IsNetworkAvailable";
  if (VexoSettings::BuildPlatformAmazon()) return "BuildPlatformAmazon";
  if (!m_externalProvider) return "No external provider";
  if (m_externalProvider->GetPlacementState() != ExternalAdProvider::StockState::Ready)
    return "External Provider can not display ads";
  return nullptr;
}

bool AdsController::CanDisplayAds() const {
  const char* reason = WhyNot();
  if (reason) engine::LogInfo("AdsController::CanDisplayAds = False - {}", reason);
  return !reason;
}

bool AdsController::DisplayVideoAd(OnDisplayed onComplete, const std::string& rewardType, int rewardAmount) {
  auto refuse = [&] { return onComplete(State::Failed, rewardType, rewardAmount), false; };
  if (!m_externalProvider) return refuse();
  const bool isAllowed = CanDisplayAds();
  const std::string id = engine::NewGuid(), provider = m_externalProvider->GetProviderName();
  m_game.m_tallixController->LogAdStart(id, provider, Tallix::AdType::rewarded, m_externalProvider->GetPlacementState(),
                                        isAllowed ? "ad_started" : "cant_display_ad");
  if (!isAllowed) return refuse();
  // The provider may answer at once.
  m_externalProvider->DisplayVideoAd(engine::Bind(
      this, [this, id, provider, onComplete = std::move(onComplete), rewardType, rewardAmount](State state) {
        m_game.m_tallixController->LogAdComplete(id, provider, Tallix::AdType::rewarded,
                                                 m_externalProvider->GetPlacementState(),
                                                 state == State::Finished  ? "view"
                                                 : state == State::Skipped ? "ad_aborted"
                                                                           : "ad_errored",
                                                 rewardType, std::to_string(rewardAmount));
        onComplete(state, rewardType, rewardAmount);
      }));
  return true;
}
