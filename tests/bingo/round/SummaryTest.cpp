/*
 * Tests how the summary of a round turns bingos and collected tiles into payouts, levels and
 * events. Each test feeds a summary with bingo counts or tiles, finalises it where the step under
 * test needs that, and compares the player's items, the game's transactions or the captured log.
 * Finalising has to come before the payout, which otherwise refuses and logs an error. gtest
 * builds a new fixture, and with it a new RoundGame, for each test.
 */
#include <gmock/gmock.h>

#include "analytics/attribution/LMAdjust.h"
#include "analytics/records/RoundRecords.h"
#include "bingo/round/BonusRoundSummaryData.h"
#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "economy/levels/LevelNews.h"
#include "engine/platform/SaveLater.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"

namespace {

using testing::ElementsAre;
using testing::FloatEq;
using testing::Pair;

class SummaryTest : public testing::Test {
 protected:
  std::shared_ptr<LMGameLogicConfig> MakeConfig() {
    auto config = m_game.Choose("stage_1_ref");
    config->m_currentBetPerCard = 7;
    config->m_payoutMultipliers = {1.5f, 3, 5, 10};
    return config;
  }
  // Without an item the tile carries no reward and the count is ignored.
  static std::shared_ptr<CardCellReward> Tile(CardCellReward::Type type, const std::string& item = "", int count = 0) {
    auto tile = std::make_shared<CardCellReward>(type);
    if (!item.empty()) tile->m_rewards.AddReward(item, count);
    return tile;
  }
  RoundGame m_game;
};

TEST_F(SummaryTest, PaysCardsByTheirBingos) {
  LMGameSummaryData summary(MakeConfig());
  // UpdateTotalBingos takes the card's new total, not an increase: card 2 goes from 2 to 4 and is
  // paid for 4 only. Naming std::pair in the first element lets the compiler deduce the type of
  // the list.
  for (auto [card, bingos] : {std::pair{0, 1}, {1, 1}, {2, 2}, {2, 4}, {3, 0}, {4, 5}})
    summary.UpdateTotalBingos(card, bingos);
  // Cards 0 and 1 get 7 * 1.5 = 10.5, cut to 10 for each card before adding; card 2 gets 7 * 10 =
  // 70. Five bingos lie beyond the four multipliers and pay nothing.
  EXPECT_EQ(summary.GetTotalBingoPayout(), 10 * 2 + 70);
  // Tiers count from 0, so tier 3 is the one card with four bingos.
  EXPECT_EQ(summary.GetBingoTierCount(3), 1);

  auto config = MakeConfig();
  config->m_payoutMultipliers = {2};
  LMGameSummaryData shortTable(config);
  shortTable.UpdateTotalBingos(0, 3);
  EXPECT_EQ(shortTable.GetTotalBingoPayout(), 0);
}

TEST_F(SummaryTest, CountsTilesAndAddsUpWhatTheyGive) {
  LMGameSummaryData summary(MakeConfig());
  CapturedLog log;
  EXPECT_TRUE(summary.GetRoundRewards().empty());
  using Reward = CardCellReward;
  summary.AddCardCellRewards(0, {Tile(Reward::DaubTile, "xp", 2), Tile(Reward::PowerupTile, "coins", 50)});
  summary.AddCardCellRewards(1, {Tile(Reward::DaubTile, "xp", 2), Tile(Reward::PowerupTile, "xp", 5),
                                 Tile(Reward::CollectionTile, "points", 3), Tile(Reward::BonusRoundTile)});
  // The xp from this collection tile logs the error, yet its 1 still counts in the total of 10.
  // With the 50 from before, the coins would pass INT32_MAX, so their sum has to stop there.
  summary.AddCardCellRewards(1, {Tile(Reward::CollectionTile, "xp", 1), Tile(Reward::PowerupTile, "coins", INT32_MAX)});
  EXPECT_THAT(log.Take(),
              ElementsAre("warning: Summary data not finalized yet", "error: Error untracked XP Source! : 4"));
  summary.m_JackpotTotalCoins = 10;
  summary.FinalizeRoundData();
  EXPECT_THAT(summary.GetRoundRewards(), ElementsAre(Pair("xp", 10), Pair("coins", INT32_MAX), Pair("points", 3)));
  EXPECT_EQ(summary.m_totalDaubs, 2);
  EXPECT_EQ(summary.m_numXPTiles, 1);
  EXPECT_EQ(summary.m_numCoinTiles, 2);
  EXPECT_EQ(summary.m_bonusPointTiles, 1);
  EXPECT_EQ(summary.GetCollectionPoints(), 13);  // all items that collection tiles gave
  const auto data = summary.GetAnalyticsData();
  EXPECT_EQ(data.GetData("total_points"), 3);
  EXPECT_EQ(data.GetData("manual_daub"), true);
  EXPECT_EQ(data.GetKeys().back(), "base_game_id");
}

// The object holds 10 pieces of which the player has 8.
TEST_F(SummaryTest, PaysForMasteryPiecesThatHaveNoPlace) {
  auto config = MakeConfig();
  const auto object = config->m_stage->m_stageMastery.m_masteryObjects.front();
  const int total = object.tier.totalPieces;
  m_game.Own(object.ItemReference, total - 2);
  m_game->transactions.clear();
  LMGameSummaryData summary(config);
  // Of the 5 pieces won only 2 fit, so the group grants 2 and the other 3 are each paid by a
  // transaction of their own.
  const auto group = summary.ConvertRoundRewardsToRewardGroup({{"coins", 9}, {object.ItemReference, 5}});
  ASSERT_EQ(group.Rewards.size(), 2u);
  EXPECT_EQ(group.Rewards[0].QuantityMax, 9);
  EXPECT_EQ(group.Rewards[1].QuantityMax, 2);
  EXPECT_EQ(m_game->transactions.size(), 3u);
  // Each also matches an empty list, so the size check above is needed to prove the payments.
  EXPECT_THAT(m_game->transactions, testing::Each(testing::EndsWith(" extra_mastery_piece " + object.ItemReference)));
  auto& progress = *summary.m_masteryProgressData.Find(object.ItemReference);
  EXPECT_EQ(progress.totalPieces, 5);
  EXPECT_EQ(progress.extraPieces, 3);

  ScoreboardEventBusController bus;
  std::vector<std::pair<int, int>> events;
  bus.RegisterListener([&](auto type, int value) { events.push_back({int(type), value}); });
  summary.DispatchGameScoreboardEvents(bus);
  EXPECT_THAT(events, ElementsAre(Pair(30, 1), Pair(31, 5)));
  EXPECT_TRUE(summary.GetPendingScoreboardEvents().empty()) << "it is told once";
}

TEST_F(SummaryTest, PaysNothingBeforeTheRoundIsFinalised) {
  LMGameSummaryData summary(MakeConfig());
  // Four bingos would pay 7 * 10 = 70, so an unchanged balance shows a refusal and not an empty
  // summary.
  summary.UpdateTotalBingos(0, 4);
  CapturedLog log;
  summary.PayoutGameWinnings();
  EXPECT_EQ(m_game.Owned("coins"), 1'000'000);
  EXPECT_THAT(log.Take(), ElementsAre("error: LMGameSummaryData: Attempting to payout before data is finalized!"));
}

TEST_F(SummaryTest, GrantsTheRewardsOfEveryLevelGained) {
  auto config = MakeConfig();
  LMGameSummaryData summary(config);
  m_game.Own("xp", 0);
  m_game.Own("parrot", m_game->m_daubers->Get("parrot")->PiecesRequiredForMaxLevel());  // more are paid in coins
  // The round gives xp and no coins, so all coins that the payout adds come from level-ups,
  // including those paid in place of parrot pieces.
  summary.AddCardCellRewards(0, {Tile(CardCellReward::PowerupTile, "xp", 20'000)});
  summary.FinalizeRoundData();
  // Cleared after finalising, so that only what the payout writes is counted.
  m_game->transactions.clear();
  const int coins = m_game.Owned("coins");
  summary.PayoutGameWinnings();
  ASSERT_GT(summary.m_userLevelAfter, summary.m_userLevelBefore + 1);
  int levelUps = 0;
  for (auto& line : m_game->transactions) levelUps += line.find(" level_up_reward ") != line.npos;
  EXPECT_GE(levelUps, summary.m_userLevelAfter - summary.m_userLevelBefore);
  EXPECT_EQ(summary.m_levelUpRewards->Rewards[0].ItemName, "coins");
  EXPECT_EQ(summary.m_levelUpRewards->Rewards[0].GetQuantity(), m_game.Owned("coins") - coins);
  for (auto& reward : summary.m_levelUpRewards->Rewards) EXPECT_NE(reward.ItemName, "parrot");

  // Whenever the game ends now, the file that is read next has both the levels and what they bring.
  engine::FinishSaving();
  const auto saved = engine::ParseJsonValue(
      VexoFile::ReadAllText(*FileEncryption::PlayerFilePath("player", "Inventory.json")).value_or(""));
  for (auto& item : saved["items"])
    if (item["reference"] == "coins") EXPECT_EQ(item["quantity"], m_game.Owned("coins"));
}

TEST_F(SummaryTest, GrantsTheRewardsOfLevelsThatABonusGameBrings) {
  m_game.ReachLevel(4);
  m_game->m_lastGameSummary = std::make_shared<LMGameSummaryData>(MakeConfig());
  BonusRoundSummaryData bonus(*m_game.game);
  // Exactly the xp between the two levels, so the bonus game alone brings level 5.
  bonus.AddReward("xp", int(ExpUtils::TotalExpForLevel(5) - ExpUtils::TotalExpForLevel(4)));
  bonus.PayoutGameWinnings();
  EXPECT_THAT(m_game->transactions, testing::Contains(testing::HasSubstr(" level_up_reward ")));
  const auto news = LevelNews::Get("player");
  ASSERT_TRUE(news);
  EXPECT_EQ(news->levelBefore, 4);
  EXPECT_GE(news->levelAfter, 5);
  EXPECT_FALSE(news->paid.empty());
}

TEST_F(SummaryTest, TellsTheAttributionServiceWhoIsOnLevelThree) {
  std::vector<std::string> sent;
  // The callback refers to the local list, so the shared service object is reset at the end;
  // otherwise a later test could call into a list that is gone.
  AttributionSdk::Get().trackEvent = [&](auto& event) { sent.push_back(event.token); };
  auto* attribution = engine::Object::Make("Attribution");
  attribution->SetActive(false);  // a scene sets the token before it wakes
  m_game->m_adjust = attribution->Add<LMAdjust>();
  engine::JsonIn token("\"t1\"");
  LMAdjust::StaticType().FindField("levelThreeToken")->read(token, *m_game->m_adjust);
  attribution->SetActive(true);
  m_game->m_adjust->Initialize([] { return "player"; });
  for (int level : {2, 3, 4}) {
    m_game.ReachLevel(level);
    LMGameSummaryData summary(MakeConfig());
    summary.FinalizeRoundData();
    summary.PayoutGameWinnings();
    // The list grows over the loop: nothing at level 2, one event at level 3 and no second one at
    // level 4.
    EXPECT_EQ(sent.size(), level < 3 ? 0u : 1u) << level;
  }
  AttributionSdk::Get() = {};
}

}  // namespace
