#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "bingo/rules/LMGameLogicConfig.h"
#include "kit/CapturedLog.h"

namespace {

using testing::ElementsAre;
using testing::FloatEq;

TEST(GameLogicConfig, KeepsTheBetTierWithinTheBets) {
  struct Case {
    std::vector<int> bets;
    int tier, chosen, bet;
  };
  CapturedLog log;
  for (auto& [bets, tier, chosen, bet] :
       {Case{{10, 20, 50}, 7, 2, 50}, {{10, 20, 50}, -3, 0, 10}, {{10, 20, 50}, 1, 1, 20}, {{}, 1, 0, 0}}) {
    GameLogicConfig config;
    config.SetRoundData(bets, 4, tier, 3, true);
    EXPECT_EQ(config.m_currentBetTier, chosen);
    EXPECT_EQ(config.TotalCurrencyCost(), 4 * bet);
  }
  EXPECT_EQ(log.Take().size(), 1u);
}

TEST(GameLogicConfig, GivesEveryRoundItsOwnIdentity) {
  GameLogicConfig config("stage");
  auto first = config.m_roundIdentifier;
  config.Initialize();
  EXPECT_EQ(first.size(), 36u);
  EXPECT_NE(config.m_roundIdentifier, first);
  EXPECT_EQ(config.GetAnalyticsData().dump(), R"({"number_of_cards":4,"bet_per_card":0,"bet_tier":0,"total_called":29,)"
                                              R"("call_interval":1.0,"autodaub":false})");
}

TEST(LMGameLogicConfig, WorksOutTheBingoRatesOfTheRound) {
  CapturedLog log;
  LMGameLogicConfig config;
  config.m_maxBingosPerCard = 3;
  config.bingoRates[3] = 0.5f;
  config.shapeModifierRate = -0.125f;
  config.m_powerupRateModifier = {1, 0, 0};
  config.UpdateBingoRates({0.25f, 0.25f, 0.1f});
  EXPECT_THAT(config.bingoRates, ElementsAre(0.375f, 0.125f, 0, 0.5f));
  config.m_powerupConfig.m_RNGPowerupMode = PowerupLogicConfig::RNGPowerups::Off;
  config.UpdateBingoRates({0.5f});
  EXPECT_THAT(config.bingoRates, ElementsAre(0.375f, 0.125f, 0, 0.5f));
  EXPECT_THAT(log.Take(), ElementsAre("error: ERROR MISSING BINGO RATES FOR CARD 1"));
}

TEST(LMGameLogicConfig, WorksOutExperienceAndClickableRewards) {
  LMGameLogicConfig config;
  EXPECT_FALSE(config.HasClickablesEnabled());
  EXPECT_EQ(config.GetClickableReward(2), 0);
  config.m_currentBetPerCard = 100;
  EXPECT_EQ(config.GetDaubXPAmount(), 1);
  config.m_baseXpPerRound = 6;
  EXPECT_EQ(config.GetDaubXPAmount(), 25);
  config.m_baseClickableMultiplier = 0.5f;
  config.m_clickableMultipliers = {{1, 1.25f}, {4, 9}};
  for (auto [level, coins] : {std::pair{0, 0}, {1, 62}, {2, 62}, {4, 450}, {6, 62}})
    EXPECT_EQ(config.GetClickableReward(level), coins) << level;
}

}  // namespace
