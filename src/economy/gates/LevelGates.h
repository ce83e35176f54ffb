#pragma once
#include <string>
#include <vector>

#include "refdata/DepotController.h"

namespace Inventory {
class InventoryController;
}

// What is closed until players reach a level.
class LevelGates : public DepotController {
 public:
  LevelGates(CasualDataStoreController* dataStoreController, Inventory::InventoryController* inventory)
      : DepotController(dataStoreController, kRecordName<RDLevelGate>), m_inventory(inventory) {}

  bool IsUnlocked(const std::string& reference) const;
  int UnlocksAt(const std::string& reference) const;  // the first level at which it is open
  // What the gates that open with this level have to announce.
  std::vector<std::string> GetUnlockedAnnouncements(int level) const;

 private:
  Inventory::InventoryController* const m_inventory;
};
