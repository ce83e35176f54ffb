#pragma once
#include "refdata/LMDepotController.h"
#include "stages/StageMastery.h"

class StageMasteries : public LMDepotController<RDStageMastery> {
 public:
  StageMasteries(LMDataStoreController* dataStoreController, Inventory::InventoryController* inventory)
      : LMDepotController(dataStoreController), m_inventory(inventory) {}

  StageMastery Get(const std::string& reference, const RDStage& stage) const;
  void OnFreshTables() override { CheckMigration(); }

 private:
  // When new data changes how many pieces objects need, the player keeps the share of each that was reached. His other
  // device may still have the old data. It can't scale back, but notes its own version at each start; so what the
  // pieces were scaled to is noted apart from that.
  void CheckMigration();
  Inventory::InventoryController* const m_inventory;
};
