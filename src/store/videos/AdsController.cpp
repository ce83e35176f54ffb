/*
 * Decides whether an ad can be shown, hands it to the provider and reports the outcome to the log
 * and the caller. Videos and interstitials share the path through Display, which asks
 * CanDisplayAds and, for interstitials, also ShouldShowInterstitialAd. With a provider set, each
 * attempt logs a start, even a refused one; a completion is logged only when the provider answers.
 * Both entries carry the same new id, which ties them together.
 */
#include "store/videos/AdsController.h"

#include "analytics/CasualTallix.h"
#include "core/CasualGame.h"
#include "core/device/VexoSettings.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"

using State = AdsController::AdShowState;

// The first condition that fails gives the reason. The provider must be tested for null before its
// state is asked.
const char* AdsController::WhyNot(WatchType type) const {
  const bool isVideo = type == WatchType::Video;
  if (!m_game.m_features->GetValue(isVideo ? "platform_video_ads" : "platform_interstitial_ads"))
    return isVideo ? "IsFeatureEnabled(platform_video_ads)" : "IsFeatureEnabled(platform_interstitial_ads)";
  if (!m_game.IsOnlineAndTimeValid()) return "IsNetworkAvailable";
  if (VexoSettings::BuildPlatformAmazon()) return "BuildPlatformAmazon";
  if (!m_externalProvider) return "No external provider";
  if (m_externalProvider->GetPlacementState() != ExternalAdProvider::StockState::Ready)
    return "External Provider can not display ads";
  return nullptr;
}

bool AdsController::CanDisplayAds(WatchType type) const {
  const char* reason = WhyNot(type);
  if (reason) engine::LogInfo("AdsController::CanDisplayAds = False - {}", reason);
  return !reason;
}

bool AdsController::DisplayVideoAd(OnDisplayed onComplete, const std::string& rewardType, int rewardAmount) {
  return Display(WatchType::Video, std::move(onComplete), rewardType, rewardAmount);
}

bool AdsController::DisplayInterstitialAd(OnDisplayed onComplete) {
  // The empty reward and the 0 reach both the log and the caller's callback.
  return Display(WatchType::Interstitial, std::move(onComplete), "", 0);
}

bool AdsController::ShouldShowInterstitialAd() const { return m_game.CanShowInterstitials(); }

bool AdsController::Display(WatchType type, OnDisplayed onComplete, const std::string& rewardType, int rewardAmount) {
  // Calls the caller back with Failed first and then yields false, so on a refusal the callback
  // has already run when Display returns. It uses onComplete by reference and must not be called
  // after that has been moved into the provider's callback.
  auto refuse = [&] { return onComplete(State::Failed, rewardType, rewardAmount), false; };
  if (!m_externalProvider) return refuse();
  const bool isVideo = type == WatchType::Video, isWanted = isVideo || ShouldShowInterstitialAd();
  // CanDisplayAds stands first so that its reason is logged even when the ad isn't wanted.
  const bool isAllowed = CanDisplayAds(type) && isWanted;
  const auto adType = isVideo ? Tallix::AdType::rewarded : Tallix::AdType::interstitial;
  const std::string id = engine::NewGuid(), provider = m_externalProvider->GetProviderName();
  // An unwanted ad is logged as such even if it couldn't have been displayed either.
  m_game.m_tallixController->LogAdStart(id, provider, adType, m_externalProvider->GetPlacementState(),
                                        !isWanted   ? "dont_show_interstitial_ad"
                                        : isAllowed ? "ad_started"
                                                    : "cant_display_ad");
  if (!isAllowed) return refuse();
  // The provider may answer at once.
  const auto show = isVideo ? &ExternalAdProvider::DisplayVideoAd : &ExternalAdProvider::DisplayInterstitialAd;
  (*m_externalProvider.*show)(engine::Bind(
      this, [this, id, provider, adType, onComplete = std::move(onComplete), rewardType, rewardAmount](State state) {
        // A finished video is logged as "view", a finished interstitial as "ad_finished"; the
        // words for skipped and failed ads are the same for both.
        const char* seen = adType == Tallix::AdType::rewarded ? "view" : "ad_finished";
        m_game.m_tallixController->LogAdComplete(id, provider, adType, m_externalProvider->GetPlacementState(),
                                                 state == State::Finished  ? seen
                                                 : state == State::Skipped ? "ad_aborted"
                                                                           : "ad_errored",
                                                 rewardType, std::to_string(rewardAmount));
        onComplete(state, rewardType, rewardAmount);
      }));
  // True says only that the provider was asked. How it went comes through onComplete, perhaps
  // before this line.
  return true;
}
