// Prizes that nobody has listed: they are drawn from all items, up to a value in money, first what this player should
// want most. What was drawn for an offer is kept for it.
#pragma once
#include "economy/dynamic/DynamicReward.h"
#include "economy/dynamic/DynamicRewardRecords.h"

class CasualGame;

class DynamicRewardGroup {
 public:
  DynamicRewardGroup(CasualGame& game, std::shared_ptr<const RDDynamicRewardGroup> record)
      : m_game(game), m_dynamicRewardGroupData(std::move(record)) {}

  // The prize of the offer that has this key and ends at `expiry` (Unix seconds). None when the offer is over, when
  // nothing fits, or when no more can be promised.
  std::optional<RewardGroup> GetRewardGroup(const std::string& key, int expiry) const;

 private:
  using Rewards = std::vector<DynamicReward>;
  using Choice = std::vector<const DynamicReward*>;  // what this player should want most first
  using RandomizationType = RDDynamicRewardGroup::RandomizationType;
  Rewards GetDynamicRewards(const std::set<std::string>& reserved) const;
  std::vector<DynamicReward> DrawRewards(const Rewards& rewards) const;
  const DynamicReward* DrawReward(const Choice& available, float maxCost) const;
  static const DynamicReward* DrawByWeight(const Choice& available, float maxCost);
  void LogNewDynamicRewardGroup(const ItemQuantities& rewards, const std::string& key, int expiry) const;

  CasualGame& m_game;
  const std::shared_ptr<const RDDynamicRewardGroup> m_dynamicRewardGroupData;
};

class DynamicRewardGroups : public DepotController {
 public:
  static constexpr const char* DYNAMIC_REWARD_RECORD_ITEM = "dynamic_reward_records";
  DynamicRewardGroups(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDDynamicRewardGroup>), m_game(game) {}

  // The same group for as long as the game runs; none without a record or while the inventory isn't ready.
  std::shared_ptr<const DynamicRewardGroup> Get(const std::string& reference);
  void ClearRecord(const std::string& key, int expiry);  // the offer's prize is free again

 private:
  CasualGame& m_game;
  Kept<const DynamicRewardGroup, ForGood> m_dynamicRewardGroupCache;
};
