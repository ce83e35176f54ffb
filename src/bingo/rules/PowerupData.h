#pragma once
#include <string>

#include "bingo/rules/CardGrid.h"
#include "refdata/records/PowerupType.h"
#include "refdata/rewards/RewardGroup.h"

// Cells that a power-up daubs on each card, and then it is gone; all others put a tile on a cell.
inline int CountDaubs(PowerupType type) {
  if (type == PowerupType::DoubleDaub) return 2;
  return type == PowerupType::ExtraDaub ? 1 : 0;
}
inline bool IsDaubPowerupType(PowerupType type) { return CountDaubs(type) > 0; }

// One power-up of the round.
struct PowerupData {
  PowerupType m_powerupType = PowerupType::Unset;
  int m_powerupLevel = 0;         // grows with every call while it waits as the next one
  std::string m_powerupItemName;  // also names the tiles that it puts on cards
  std::string m_description;
  std::string m_imagePath;
  RewardGroup m_rewards;  // what such a tile grants
};

// Where a power-up acts on one card. Until a cell is chosen the pattern is empty.
struct PowerupLocation {
  PowerupType powerupType = PowerupType::Unset;
  int calledAfter = 0;  // balls called when it fires
  CellBits bitPattern = 0;
  Coordinate coordinate;
};
