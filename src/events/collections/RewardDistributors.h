// How many points of an event lie on a card, and on how many tiles.
#pragma once
#include "engine/base/Random.h"
#include "refdata/DepotController.h"
#include "refdata/records/CollectionRecords.h"

class RewardDistributor {
 public:
  explicit RewardDistributor(std::shared_ptr<const RDRewardDistributor> record) : m_data(std::move(record)) {}
  const std::shared_ptr<const RDRewardDistributor> m_data;

  // Points for each coin of the bet. A mode without any has no tiles.
  float GetModePointMultiplier(const std::string& modeReference) const;
  bool IsActiveForStage(const std::string& modeReference) const { return GetModePointMultiplier(modeReference) > 0; }
  int GetTotalCollectiblePoints(const std::string& modeReference, int betPerCard) const;
  int GetMaxPointsPerTile(const std::string& modeReference, int betPerCard) const;
  // The points of each tile on one card. Rounding moves their sum by a few; with more tiles than points some hold 0.
  std::vector<int> GetDistributorTiles(const std::string& modeReference, int betPerCard,
                                       engine::Random& random = engine::TheRandom()) const;
};

class RewardDistributors : public DepotController {
 public:
  explicit RewardDistributors(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDRewardDistributor>) {}
  std::shared_ptr<const RewardDistributor> Get(const std::string& reference) const;  // none without a record
};
