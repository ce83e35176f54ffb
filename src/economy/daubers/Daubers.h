// All daubers, and what their boosters are.
#pragma once
#include <vector>

#include "economy/daubers/Dauber.h"
#include "refdata/LMDepotController.h"

class CasualGame;
class Features;
class ScaleSets;

class DauberBoosters : public LMDepotController<RDDauberBooster> {
 public:
  DauberBoosters(LMDataStoreController* dataStoreController, const ScaleSets* scaleSets)
      : LMDepotController(dataStoreController), m_scaleSets(scaleSets) {}
  std::optional<DauberBooster> Get(const std::string& reference) const;

 private:
  const ScaleSets* const m_scaleSets;
};

class Daubers : public LMDepotController<RDDauber>, public IRuntimeItemController {
 public:
  Daubers(LMDataStoreController* dataStoreController, const DauberBoosters* gameModifiers, const ScaleSets* scaleSets,
          Features* features, const RewardGroups* rewardGroups);

  // Always the same object, with the record, booster and levels that it had at first; none without a record.
  std::shared_ptr<const Dauber> Get(const std::string& reference);
  std::shared_ptr<const RuntimeItem> GetRuntimeItem(const std::string& entityReference) override;
  std::vector<std::shared_ptr<const Dauber>> GetDaubersOfType(EDauberType type);

  void UnlockDauber(const std::string& itemRef);  // grants one piece
  static bool OwnsDauber(const Inventory::InventoryController* inventory, const std::string& itemRef);

 private:
  const DauberBoosters* const m_gameModifiers;
  const ScaleSets* const m_scaleSets;
  Features* const m_features;
  const RewardGroups* const m_rewardGroups;
  Kept<const Dauber, ForGood> m_dataCache;
};
