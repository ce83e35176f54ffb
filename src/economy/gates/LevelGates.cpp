#include "economy/gates/LevelGates.h"

#include "economy/inventory/InventoryController.h"
#include "refdata/records/LobbyRecords.h"

bool LevelGates::IsUnlocked(const std::string& reference) const {
  return m_inventory->GetUserLevel() >= UnlocksAt(reference);
}

int LevelGates::UnlocksAt(const std::string& reference) const {
  const auto gate = Data().LevelGates()->Get(reference);
  return gate ? gate->unlockLevel : 1;
}

std::vector<std::string> LevelGates::GetUnlockedAnnouncements(int level) const {
  std::vector<std::string> announcements;
  for (auto& gate : Data().LevelGates()->GetDocuments())
    if (gate->unlockLevel == level && !gate->announcementTicket.empty())
      announcements.push_back(gate->announcementTicket);
  return announcements;
}
