// Sets of daubers. A set has the level of its lowest dauber, and each level has a prize that is collected once.
#pragma once
#include <optional>
#include <vector>

#include "economy/daubers/Dauber.h"
#include "refdata/LMDepotController.h"

class Daubers;
class Item;

class DauberSet {
 public:
  static constexpr const char* SetLevelKey = "collected_set_level";
  DauberSet(std::shared_ptr<const RDDauberSet> record, Daubers& daubers, const RewardGroups& rewardGroups,
            Inventory::InventoryController& inventory);

  const std::string& GetReference() const { return m_dauberSet->reference; }
  const std::string& GetGroupName() const { return m_dauberSet->displayName; }
  int GetPriority() const { return m_dauberSet->priority; }
  const std::vector<std::shared_ptr<const Dauber>>& GetDaubers() const { return m_daubers; }
  bool operator<(const DauberSet& other) const { return GetPriority() < other.GetPriority(); }

  // A set without daubers is at level 9999.
  int GetLevel() const;
  int GetMaxLevel() const;
  float GetProgress() const;  // towards the next level
  bool IsComplete() const { return !m_daubers.empty() && GetLevel() >= GetMaxLevel(); }
  std::shared_ptr<const Dauber> RarestDauberInSet() const;  // the first of them; none for a set without daubers

  // None where there is no prize, or no such level.
  std::optional<RewardGroup> GetCurrentLevelRewards() const;
  std::optional<RewardGroup> GetLevelPrize(int level) const;
  int GetPrizeCount() const { return int(m_LevelRewards.size()); }
  int GetLastClaimedLevel() const;
  bool IsSetPrizeAvailable() const;
  bool ClaimSetLevelPrize(int setLevel);  // only notes it; false when it was noted before

 private:
  std::shared_ptr<Item> Claims() const;
  Inventory::InventoryController* m_inventory;
  std::vector<std::shared_ptr<const Dauber>> m_daubers;
  std::vector<std::optional<RewardGroup>> m_LevelRewards;  // the n-th is that of level n + 1
  std::shared_ptr<const RDDauberSet> m_dauberSet;
};

class DauberSets : public LMDepotController<RDDauberSet> {
 public:
  DauberSets(LMDataStoreController* dataStoreController, Daubers* daubers, const RewardGroups* rewardGroups,
             Inventory::InventoryController* inventory)
      : LMDepotController(dataStoreController),
        m_daubers(daubers),
        m_rewardGroups(rewardGroups),
        m_inventory(inventory) {}
  std::optional<DauberSet> Get(const std::string& reference) const;
  std::vector<DauberSet> GetAllDauberSets() const;  // in the order of the table
  bool IsSetPrizeAvailable() const;

 private:
  Daubers* const m_daubers;
  const RewardGroups* const m_rewardGroups;
  Inventory::InventoryController* const m_inventory;
};
