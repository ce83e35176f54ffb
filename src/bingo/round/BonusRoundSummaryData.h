#pragma once
#include <memory>
#include <optional>

#include "bingo/round/BonusRoundLogicConfig.h"
#include "refdata/rewards/RewardGroup.h"

class LumoraGame;

// What a bonus game has brought, by item. It is paid out once the game is over, and then read by the summary screen.
struct BonusRoundSummaryData {
  explicit BonusRoundSummaryData(LumoraGame& game, std::shared_ptr<const BonusRoundLogicConfig> config = {})
      : m_game(game), m_lastConfig(std::move(config)) {}

  void AddReward(const std::string& item, int quantity);  // mystery boxes are opened at once
  int GetCoinPayout() const;
  int GetXPPayout() const;
  int GetGemPayout() const;
  void PayoutGameWinnings() const;  // with the round before it, which knows the stage's mastery

  // What is in so many boxes, each drawn by itself. None when there is no such box.
  std::optional<RewardGroup> OpenMysteryBox(const std::string& mysteryBoxRef, int quantity) const;

  LumoraGame& m_game;
  const std::shared_ptr<const BonusRoundLogicConfig> m_lastConfig;
  engine::OrderedMap<std::string, int> m_summarizedRewards;
};
