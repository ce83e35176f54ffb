// What a watched video pays, and how often in a day. The views are counted in an item of the player's, whose activation
// time is the end of the day that began with the first of them.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/BonusRecords.h"

class CasualGame;

class AdConfig {
 public:
  AdConfig(CasualGame& game, std::shared_ptr<const RDAdConfig> record)
      : m_game(game), m_referenceData(std::move(record)) {}
  int PayoutQuantity() const { return m_referenceData->payoutQuantity; }
  int GetScaledPayoutQuantity(int userLevel) const;  // by the configuration's scale set, if it has one
  float PayoutMultiplier() const { return m_referenceData->payoutMultiplier; }
  int MaxAdViews() const { return m_referenceData->maxAdViews; }
  int RoundsBetweenAds() const { return m_referenceData->roundsBetweenAds; }

  int GetAdViewCount();
  int GetNextViewTime() const;  // Unix seconds: when the count begins anew
  void TrackWatchedAd();

 private:
  CasualGame& m_game;
  const std::shared_ptr<const RDAdConfig> m_referenceData;
};

class AdConfigs : public DepotController {
 public:
  AdConfigs(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDAdConfig>), m_game(game) {}
  std::shared_ptr<AdConfig> Get(const std::string& reference);
  std::shared_ptr<AdConfig> GetAvailableAdConfig(bool isInterstitial);  // the first one for this player
  std::shared_ptr<AdConfig> GetAvailableAdConfig(const std::string& adsGroupReference, bool isInterstitial);

 private:
  CasualGame& m_game;
  Kept<AdConfig, UntilFreshData> m_dataCache{this};
};
