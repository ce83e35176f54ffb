#include <gmock/gmock.h>

#include "analytics/records/RoundRecords.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"

namespace {

using testing::ElementsAre;

TEST(LMGameLogicConfig, TakesEverythingFromTheStageAndThePlayer) {
  RoundGame game;
  game->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  auto config = game.Choose("castle_dream", 2, 1);
  auto& mode = *config->m_stage->m_mode;
  EXPECT_EQ(config->m_totalCards, 15);
  EXPECT_TRUE(config->m_bEnableAutoDaub);
  EXPECT_EQ(config->m_currentBetTier, 0) << "a level 1 player has one bet only";
  EXPECT_EQ(config->m_currentBetPerCard, mode.minimumBetPerRound / 15);
  EXPECT_TRUE(config->m_isMaximumBet);
  EXPECT_EQ(config->m_maxBingosPerCard, 3);
  EXPECT_EQ(config->m_callInterval, mode.autoCallInterval);
  EXPECT_EQ(config->m_pointsNeededForBonus, mode.autoBonusGamePointThreshold);
  EXPECT_EQ(std::count(config->m_sbingoPatterns.begin(), config->m_sbingoPatterns.end(), ';'), 12);
  EXPECT_EQ(config->m_purchasedPowerups.size(), 3u);
  EXPECT_EQ(config->m_powerupConfig.m_powerupDaubRate.size(), 3u);
  EXPECT_GT(config->bingoRates[0], 0);

  auto& bonus = *game->m_currentBonusLogicConfig;
  EXPECT_EQ(bonus.m_type, RDBonusGame::BonusGameType::FiftyFifty);
  EXPECT_EQ(bonus.m_baseGameIdentifier, config->m_roundIdentifier);
  EXPECT_EQ(bonus.m_wagerAmount, config->m_currentBetPerCard);
  EXPECT_FALSE(bonus.m_values.empty());
  EXPECT_EQ(bonus.m_values[0].m_sItemRef, "coins");

  const auto first = config->m_roundIdentifier;
  config->SetRoundData(0, 0);
  EXPECT_EQ(config->m_totalCards, 2);
  EXPECT_NE(config->m_roundIdentifier, first);
  const auto data = config->GetAnalyticsData();
  EXPECT_EQ(data.GetData("stage_name"), "castle_dream");
  EXPECT_EQ(data.GetData("manual_daub"), true);
}

TEST(LMGameLogicConfig, RigsTheFirstRoundsOfANewPlayer) {
  RoundGame game;
  for (auto [played, bingos] : {std::pair{0, 2}, {1, 1}, {2, -1}}) {
    game.Own("games_played", played);
    EXPECT_EQ(game.Choose("stage_1_ref")->m_riggedBingos, bingos);
  }
}

TEST(LMGameLogicConfig, WorksOutTheBingoRatesOfTheRound) {
  RoundGame game;
  CapturedLog log;
  LMGameLogicConfig config(*game.game, game->m_stages->Get("stage_1_ref"));
  config.m_maxBingosPerCard = 3;
  config.bingoRates = {0, 0, 0, 0.5f};
  config.UpdateBingoRates({0.25f, 0.125f, 0.1f});
  EXPECT_THAT(config.bingoRates, ElementsAre(0.25f, 0.125f, 0.1f, 0.5f));
  config.UpdateBingoRates({0.5f});
  EXPECT_THAT(config.bingoRates, ElementsAre(0.5f, 0.125f, 0.1f, 0.5f));
  EXPECT_THAT(log.Take(), ElementsAre("error: ERROR MISSING BINGO RATES FOR CARD 1"));
}

TEST(LMGameLogicConfig, WorksOutExperienceAndClickableRewards) {
  RoundGame game;
  LMGameLogicConfig config(*game.game, game->m_stages->Get("stage_1_ref"));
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
