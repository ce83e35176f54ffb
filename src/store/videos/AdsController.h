// Videos that are paid with something of the game. Who shows them is one provider or another.
//
//   ads->DisplayVideoAd([](auto state, auto& item, int amount) { ... }, "coins", 5000);   // the caller pays
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "core/VexoController.h"
#include "engine/base/Record.h"

class CasualGame;
class MetadataItem;

class ExternalAdProvider {
 public:
  enum class ShowState { Failed, Finished, Skipped };
  enum class StockState { Undefined, Ready, NotAvailable, Disabled, Waiting, NoFill };
  using OnComplete = std::function<void(ShowState state)>;
  virtual ~ExternalAdProvider() = default;
  virtual std::string GetProviderName() const = 0;
  virtual StockState GetPlacementState() const = 0;
  virtual void DisplayVideoAd(OnComplete onComplete) = 0;
  virtual void DisplayInterstitialAd(OnComplete onComplete) { DisplayVideoAd(std::move(onComplete)); }
};

JSON_ENUM(ExternalAdProvider::StockState, Undefined, Ready, NotAvailable, Disabled, Waiting, NoFill)
JSON_ENUM(ExternalAdProvider::ShowState, Failed, Finished, Skipped)

class AdsController : public VexoController {
 public:
  using AdShowState = ExternalAdProvider::ShowState;
  enum class WatchType { Video, Interstitial };
  using OnDisplayed = std::function<void(AdShowState state, const std::string& rewardType, int rewardAmount)>;
  explicit AdsController(CasualGame& game) : m_game(game) {}

  // After each load that went online; without one no video can be had.
  void SetExternalProvider(std::unique_ptr<ExternalAdProvider> newProvider) {
    m_externalProvider = std::move(newProvider);
  }
  bool CanDisplayAds(WatchType type = WatchType::Video) const;
  // Answers once, with Failed when no video can be had. False: none is shown.
  bool DisplayVideoAd(OnDisplayed onComplete, const std::string& rewardType, int rewardAmount);
  // One between two screens, which pays nothing. This game shows none.
  bool DisplayInterstitialAd(OnDisplayed onComplete);
  virtual bool ShouldShowInterstitialAd() const;

  // Some videos bring no items, but shorten a wait. They are counted by the day for each group of configurations.
  int MaxVideoAdCherryViews(const std::string& adsGroupReference) const;
  int VideoAdCherryViewsRemaining(const std::string& adsGroupReference);
  void RecordVideoAdView(const std::string& adsGroupReference);

 private:
  const char* WhyNot(WatchType type) const;  // none: there is no reason
  bool Display(WatchType type, OnDisplayed onComplete, const std::string& rewardType, int rewardAmount);
  std::shared_ptr<MetadataItem> TryResetAdViewCounter(const std::string& adsGroupReference);

  CasualGame& m_game;
  std::unique_ptr<ExternalAdProvider> m_externalProvider;
};
