// When the player may collect the next bonus.
#pragma once
#include "economy/inventory/Item.h"

class ClubsDailyBonusItem : public Item {
 public:
  static constexpr const char* NextClaimTimeKey = "nextClaimDateTime";    // Unix seconds
  static constexpr const char* LegacyNextClaimTimeKey = "nextClaimTime";  // the same as older versions know it: ticks

  int GetNextClaimTime();  // -1: never collected
  void SetNextClaimTime(int unixSecondsSinceEpoch);
};
