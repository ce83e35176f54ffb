#pragma once
#include <string>
#include <vector>

#include "refdata/DepotController.h"

// What is closed until players reach a level.
class LevelGates : public DepotController {
 public:
  explicit LevelGates(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLevelGate>) {}

  bool IsUnlocked(const std::string& reference) const;
  int UnlocksAt(const std::string& reference) const;  // the first level at which it is open
  // What the gates that open with this level have to announce.
  std::vector<std::string> GetUnlockedAnnouncements(int level) const;
};
