// The tables of prizes: groups of rewards, sets of factors, and groups that grow with a rank. All three read their
// table anew on every call and hand out values that belong to the caller.
#pragma once
#include <optional>

#include "refdata/DepotController.h"
#include "refdata/rewards/RewardScaleSet.h"

class RewardGroups : public DepotController {
 public:
  explicit RewardGroups(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDRewardGroup>) {}
  std::optional<RewardGroup> Get(const std::string& reference) const;
  std::optional<RewardGroup> GetScaled(const std::string& reference, float scalar) const;
};

class ScaleSets : public DepotController {
 public:
  explicit ScaleSets(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDScaleSet>) {}
  ScaleSet Get(const std::string& reference) const;  // an empty one when there is no such record
  ScaleSet GetSafeScaleSet(const std::string& reference) const { return Get(reference).CreateOrderedSafeSet(); }
};

class RewardScaleSets : public DepotController {
 public:
  RewardScaleSets(CasualDataStoreController* dataStoreController, const RewardGroups* rewardGroups,
                  const ScaleSets* scaleSets)
      : DepotController(dataStoreController, kRecordName<RDRewardScaleSet>),
        m_rewardGroups(rewardGroups),
        m_scaleSets(scaleSets) {}
  std::optional<RewardScaleSet> Get(const std::string& reference, float setScalar = 1) const;

 private:
  const RewardGroups* const m_rewardGroups;
  const ScaleSets* const m_scaleSets;
};
