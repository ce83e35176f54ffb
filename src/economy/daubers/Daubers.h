// All daubers, and what their boosters are.
#pragma once
#include <vector>

#include "economy/daubers/Dauber.h"
#include "refdata/LMDepotController.h"

class CasualGame;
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
  Daubers(CasualGame& game, LMDataStoreController* dataStoreController, const DauberBoosters* gameModifiers);

  // Always the same object, with the record, booster and levels that it had at first; none without a record.
  std::shared_ptr<const Dauber> Get(const std::string& reference);
  std::shared_ptr<const RuntimeItem> GetRuntimeItem(const std::string& entityReference) override;
  std::vector<std::shared_ptr<const Dauber>> GetDaubersOfType(EDauberType type);

  void UnlockDauber(const std::string& itemRef);  // grants one piece
  static bool OwnsDauber(const Inventory::InventoryController* inventory, const std::string& itemRef);

 private:
  CasualGame& m_game;
  const DauberBoosters* const m_gameModifiers;
  Kept<const Dauber, ForGood> m_dataCache;
};
