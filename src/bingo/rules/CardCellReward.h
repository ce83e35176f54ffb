#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "refdata/rewards/RewardGroup.h"

// A reward tile on a cell. One tile may lie on many cells.
struct CardCellReward {
  enum Type {
    DaubTile,
    DoubleDaubTile,
    BingoTile,
    PowerupTile,
    CollectionTile,
    JackpotTile,
    MasteryTile = 100,
    BonusRoundTile
  };
  enum class ActivationType { Daub, AnyBingo };  // collected with the cell, or with a bingo through it

  explicit CardCellReward(Type type, bool delaySpawnForPowerup = false)
      : m_type(type), m_bDelaySpawnForPowerup(delaySpawnForPowerup) {}
  int GetDisplayPriority() const;
  std::string AsString() const { return "Cell Reward - " + m_summaryName; }

  Type m_type;
  bool m_bDelaySpawnForPowerup;  // appears when the animation of its power-up has arrived
  bool m_bIsVisible = true;
  ActivationType m_ActivationType = ActivationType::Daub;
  RewardGroup m_rewards;
  std::string m_summaryName, m_summaryNamePlural;
  std::string m_IconPath;
  std::array<float, 4> m_defaultCellRewardColor{1, 1, 1, 1};  // red, green, blue, alpha: tints the icon
};
using CellRewards = std::vector<std::shared_ptr<CardCellReward>>;
