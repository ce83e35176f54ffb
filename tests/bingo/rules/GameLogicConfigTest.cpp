/*
 * Checks that a round's config keeps the bet tier within the list of bets, limits the total cost
 * and gives each round a new identifier.
 */
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "bingo/rules/GameLogicConfig.h"
#include "kit/CapturedLog.h"

namespace {

TEST(GameLogicConfig, KeepsTheBetTierWithinTheBets) {
  struct Case {
    std::vector<int> bets;
    int tier, chosen, bet;
  };
  CapturedLog log;
  // Tier 7 of three bets becomes 2 and tier -3 becomes 0; without bets both the tier and the cost
  // are 0.
  for (auto& [bets, tier, chosen, bet] :
       {Case{{10, 20, 50}, 7, 2, 50}, {{10, 20, 50}, -3, 0, 10}, {{10, 20, 50}, 1, 1, 20}, {{}, 1, 0, 0}}) {
    GameLogicConfig config;
    config.SetRoundData(bets, 4, tier, 3, true);
    EXPECT_EQ(config.m_currentBetTier, chosen);
    EXPECT_EQ(config.TotalCurrencyCost(), 4 * bet);
  }
  EXPECT_EQ(log.Take().size(), 1u);
}

TEST(GameLogicConfig, CostsNoMoreThanAnybodyCanOwn) {
  GameLogicConfig config;
  const int bet = 1'500'000'000;
  // 15 * 1,500,000,000 is far beyond an int, so the cost stops at INT32_MAX.
  config.SetRoundData(std::span(&bet, 1), 15, 0, 3, true);
  EXPECT_EQ(config.TotalCurrencyCost(), INT32_MAX);
}

TEST(GameLogicConfig, GivesEveryRoundItsOwnIdentity) {
  GameLogicConfig config("stage");
  auto first = config.m_roundIdentifier;
  config.Initialize();
  EXPECT_EQ(first.size(), 36u);
  EXPECT_NE(config.m_roundIdentifier, first);
}

}  // namespace
