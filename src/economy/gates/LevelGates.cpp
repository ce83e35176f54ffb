/*
 * Compares the player's level with the level of a gate, and lends that check to the qualifiers. A
 * gate without a record is open to everyone, which is why it unlocks at level 1.
 */
#include "economy/gates/LevelGates.h"

#include "economy/inventory/InventoryController.h"
#include "refdata/records/LobbyRecords.h"
#include "refdata/records/Qualifier.h"

LevelGates::LevelGates(CasualDataStoreController* dataStoreController, Inventory::InventoryController* inventory)
    : DepotController(dataStoreController, kRecordName<RDLevelGate>), m_inventory(inventory) {
  // The function may outlive this object, hence the handle; once the gates are gone, each counts
  // as open.
  Qualifier::IsLevelGateOpen = [gates = engine::Handle(this)](const std::string& gate) {
    return !gates || gates->IsUnlocked(gate);
  };
}

bool LevelGates::IsUnlocked(const std::string& reference) const {
  const auto gate = Data().LevelGates()->Get(reference);
  return !gate || m_inventory->GetUserLevel() >= gate->unlockLevel;
}

int LevelGates::UnlocksAt(const std::string& reference) const {
  const auto gate = Data().LevelGates()->Get(reference);
  return gate ? gate->unlockLevel : 1;
}

std::vector<std::string> LevelGates::GetUnlockedAnnouncements(int level) const {
  std::vector<std::string> announcements;
  // Only an exact match counts, so a rise from 4 to 6 takes a call for 5 and one for 6.
  for (auto& gate : Data().LevelGates()->GetDocuments())
    if (gate->unlockLevel == level && !gate->announcementTicket.empty())
      announcements.push_back(gate->announcementTicket);
  return announcements;
}
