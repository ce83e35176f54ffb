#pragma once
#include <string>
#include <vector>

#include "refdata/records/BonusGameRecords.h"

struct WeightedValue {
  std::string m_sItemRef;
  float m_fValue = 0;  // how many of the item, or a multiplier of the bet
  int m_nWeight = 0;
  bool operator==(const WeightedValue&) const = default;
};

// How a bonus game is played. Every round prepares it; it is used when the round wins it.
struct BonusRoundLogicConfig {
  using BonusGameType = RDBonusGame::BonusGameType;

  std::vector<float> m_winOddsPerRound;  // the chance to win each of its rounds
  std::vector<WeightedValue> m_values;   // the prizes, in the order of the wheel
  float m_rewardMultiplier = 1;          // how many times the round filled the bonus meter
  float m_wagerAmount = 0;               // bet per card of the round
  std::string m_baseGameIdentifier;      // of the round
  std::string m_roundIdentifier;         // of the bonus game
  BonusGameType m_type = BonusGameType::None;

  int TotalRounds() const { return int(m_winOddsPerRound.size()); }
  void Initialize(const std::string& baseGameID, BonusGameType bonusType);
};
