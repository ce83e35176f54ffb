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
  // From now on, the conditions of segments ask it, too.
  LevelGates(CasualDataStoreController* dataStoreController, Inventory::InventoryController* inventory);

  bool IsUnlocked(const std::string& reference) const;
  int UnlocksAt(const std::string& reference) const;  // the first level at which it is open
  // What the gates that open with this level have to announce.
  std::vector<std::string> GetUnlockedAnnouncements(int level) const;

 private:
  Inventory::InventoryController* const m_inventory;
};
