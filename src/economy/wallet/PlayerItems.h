// The items in which this game keeps what it knows of its player.
#pragma once
#include <string>

#include "economy/inventory/Item.h"

// When a bonus that comes again and again was last claimed.
class PlayerBonusItem : public LMInventoryItem {
 public:
  static constexpr const char* mc_sItemType = "PlayerBonusItem";
  static constexpr const char* mc_sLastClaimedAt = "last_claimed_at";

  double LastClaimedAt() const { return GetTraitDouble(mc_sLastClaimedAt, -1); }  // Unix seconds; -1 for never
  void SetLastClaimed(double claimTime) { SetItemTrait(mc_sLastClaimedAt, claimTime); }
};

// A box of the time before reward groups.
class MysteryBoxItem : public LMInventoryItem {
 public:
  static constexpr const char* mc_sItemType = "MysteryBoxItem";
};

// The player's record. There is one of it from the moment that he got the starting items.
class PlayerDataItem : public LMInventoryItem {
 public:
  static constexpr const char* mc_sItemType = "PlayerDataItem";
  static constexpr const char* mc_sReference = "player_data";
  static constexpr const char* mc_sTotalWinnings = "total_winnings";
  static constexpr const char* mc_sGreatestWin = "greatest_win";
  static constexpr const char* mc_sDauberTrait = "active_dauber";
  static constexpr const char* mc_sPlayedTimesTrait = "stage_played_";  // and the stage's reference

  std::string ActiveDauberRef() const { return GetTraitString(mc_sDauberTrait, "default_dauber"); }
  void ActivateDauber(const std::string& sDauber) { SetItemTrait(mc_sDauberTrait, sDauber); }

  double TotalWinnings() const { return GetTraitDouble(mc_sTotalWinnings); }
  int GreatestWin() const { return GetTraitInt(mc_sGreatestWin); }
  void UpdatePlayerWinnings(int lastWinAmount) {
    if (GreatestWin() < lastWinAmount) SetItemTrait(mc_sGreatestWin, lastWinAmount);
    SetItemTrait(mc_sTotalWinnings, TotalWinnings() + lastWinAmount);
  }

  int GetStagePlayed(const std::string& stageRef) const { return GetTraitInt(mc_sPlayedTimesTrait + stageRef); }
  void IncrementStagePlayed(const std::string& stageRef) {
    SetItemTrait(mc_sPlayedTimesTrait + stageRef, GetStagePlayed(stageRef) + 1);
  }
};
