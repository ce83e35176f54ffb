#include <gmock/gmock.h>

#include "bonuses/PlayerBonusController.h"
#include "kit/RoundGame.h"
#include "refdata/records/SettingRecords.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PlayerBonusControllerTest : public testing::Test {
 protected:
  PlayerBonusControllerTest() {
    Set({{"DailyBonusBaseAmount", "500"},
         {"TimedBonusInterval", "3600.9"},
         {"TimedBonusMaxStreak", "5"},
         {"TimedBonusStreakMultiplier", "2"},
         {"HourlyBonusScale", "1.5"}});
    std::vector<RDBonusConfig> configs;
    for (auto [level, amount] : {std::pair{20, 200}, {10, 100}, {99, 500}}) {
      configs.emplace_back().maxLevel = level;
      configs.back().bonusAmount = amount;
    }
    m_game.Data().BonusConfigs_2_1->SetDocuments(configs);
    m_bonuses.UpdateFromInventory();
    m_game->transactions.clear();
  }
  void Set(const std::vector<std::pair<const char*, const char*>>& settings) {
    std::vector<RDGameSetting> records;
    for (auto& [name, value] : settings) {
      records.emplace_back().reference = name;
      records.back().value = value;
    }
    m_game.Data().GameSettings_2_1->SetDocuments(records);
  }
  void Wait(int seconds) { m_game->m_time->Configure(0, 0, m_game->GetTime() + seconds); }

  RoundGame m_game;
  PlayerBonusController m_bonuses{*m_game.game, static_cast<LMDataStoreController*>(m_game->m_dataStoreController),
                                  m_game->m_stages, m_game->m_settings};
};

TEST_F(PlayerBonusControllerTest, PaysOnceInTheGivenTime) {
  auto& hourly = *m_bonuses.GetHourlyBonus();
  EXPECT_EQ(hourly.GetSecondsUntilNextBonus(), 0) << "never claimed";
  EXPECT_TRUE(hourly.ClaimBonus());
  EXPECT_THAT(m_game->transactions,
              ElementsAre("coins +150 player_bonus timed_bonus", "timed_bonus +1 player_bonus timed_bonus"));
  m_game->transactions.clear();

  EXPECT_EQ(hourly.GetSecondsUntilNextBonus(), 3600);
  Wait(3599);
  EXPECT_FALSE(hourly.IsAvailableToCollect());
  EXPECT_FALSE(hourly.ClaimBonus());
  EXPECT_THAT(m_game->transactions, IsEmpty());
  Wait(1);
  EXPECT_TRUE(hourly.IsAvailableToCollect());
  Wait(10);
  EXPECT_EQ(hourly.GetSecondsUntilNextBonus(), -10);

  engine::HoldNetworkReachable(false);
  m_game.world.Step(0.01f);
  EXPECT_FALSE(hourly.IsAvailableToCollect());
  EXPECT_FALSE(hourly.ClaimBonus());
}

TEST_F(PlayerBonusControllerTest, OutlivesAClockThatWasAYearAhead) {
  constexpr int kDay = 86'400;
  Wait(366 * kDay);
  EXPECT_TRUE(m_bonuses.GetHourlyBonus()->ClaimBonus());
  EXPECT_TRUE(m_bonuses.GetDailyBonus()->ClaimBonus());
  Wait(-366 * kDay);
  EXPECT_TRUE(m_bonuses.GetHourlyBonus()->ClaimBonus());
  EXPECT_TRUE(m_bonuses.GetDailyBonus()->ClaimBonus());
  Wait(-60);  // which clocks do
  EXPECT_FALSE(m_bonuses.GetHourlyBonus()->ClaimBonus());
  EXPECT_FALSE(m_bonuses.GetDailyBonus()->ClaimBonus());
}

TEST_F(PlayerBonusControllerTest, WhatCouldNotBePaidCanBeClaimedAgain) {
  struct FullInventory : LMInventoryController {
    using LMInventoryController::LMInventoryController;
    bool Transaction(const string&, int, const string&, const string&, const std::optional<string>&) override {
      throw std::runtime_error("no room");
    }
  } full(
      "coins", "tokens", [] { return "player"; }, [] { return 0; }, {}, {}, {});
  auto& hourly = *m_bonuses.GetHourlyBonus();
  auto* inventory = std::exchange(m_game->m_inventory, &full);
  EXPECT_FALSE(hourly.ClaimBonus());
  m_game->m_inventory = inventory;
  EXPECT_TRUE(hourly.IsAvailableToCollect());
  EXPECT_TRUE(hourly.ClaimBonus());
  EXPECT_EQ(m_game->transactions.size(), 2u);
}

TEST_F(PlayerBonusControllerTest, MultipliesTheClaimAfterAFullRow) {
  auto& hourly = *m_bonuses.GetHourlyBonus();
  std::vector<int> paid, streaks;
  std::vector<bool> reported;
  for (int claim = 0; claim < 7; ++claim, Wait(10'000)) {
    const int before = m_game.Owned("coins");
    m_game->transactions.clear();
    ASSERT_TRUE(hourly.ClaimBonus());
    paid.push_back(m_game.Owned("coins") - before);
    streaks.push_back(hourly.GetCurrentStreak());
    EXPECT_EQ(m_game->transactions.size(), 2u) << "the game may end after the payment";
    reported.push_back(hourly.GetAnalyticsData().GetData("bonus_multiplier"));
  }
  EXPECT_THAT(paid, ElementsAre(150, 150, 150, 150, 150, 300, 150));
  EXPECT_THAT(streaks, ElementsAre(1, 2, 3, 4, 5, 0, 1));
  EXPECT_THAT(reported, ElementsAre(false, false, false, false, true, false, false));
}

TEST_F(PlayerBonusControllerTest, PaysByTheNearestRangeOfLevels) {
  for (auto [level, amount] : {std::pair{10, 150}, {11, 300}, {99, 750}, {100, 0}}) {
    m_game.ReachLevel(level);
    EXPECT_EQ(m_bonuses.GetHourlyBonus()->GetNextBonusAmount(), amount) << level;
  }
}

TEST_F(PlayerBonusControllerTest, DailyBonusGrowsWithWhatWasCollected) {
  auto& daily = *m_bonuses.GetDailyBonus();
  int expected = 500;
  for (auto& object : m_game->m_stages->GetAllStages().at(0)->m_stageMastery.m_masteryObjects) {
    if (object.tier.rarity != StageMastery::ItemRarity::Mastery) {
      m_game.Own(object.ItemReference, object.tier.totalPieces - 1);
      EXPECT_EQ(daily.GetNextBonusAmount(), expected) << object.ItemReference;
      m_game.Own(object.ItemReference, object.tier.totalPieces);
    }
    expected += m_game->m_rewardGroups->Get(object.tier.completionReward)->Rewards.at(0).QuantityMin;
  }
  EXPECT_EQ(daily.GetNextBonusAmount(), expected) << "the last object comes with the last stone";
}

TEST_F(PlayerBonusControllerTest, ADayIsWorthMoreThanAnHourOnEveryLevel) {
  Set({{"DailyBonusBaseAmount", "500"}, {"DailyBonusLeastHours", "3"}});
  m_bonuses.UpdateFromInventory();
  for (auto [level, amount] : {std::pair{5, 500}, {15, 600}, {25, 1500}}) {
    m_game.ReachLevel(level);
    EXPECT_EQ(m_bonuses.GetDailyBonus()->GetNextBonusAmount(), amount) << level;
  }
}

TEST_F(PlayerBonusControllerTest, AnotherLoadKeepsTheClaimAndTakesNewSettings) {
  ASSERT_TRUE(m_bonuses.GetDailyBonus()->ClaimBonus());
  Set({{"DailyBonusBaseAmount", "700"}});
  m_bonuses.UpdateFromInventory();
  EXPECT_EQ(m_bonuses.GetDailyBonus()->GetNextBonusAmount(), 700);
  EXPECT_EQ(m_bonuses.GetDailyBonus()->GetSecondsUntilNextBonus(), 86400);
  EXPECT_EQ(m_bonuses.GetHourlyBonus()->GetMaxStreak(), 1);
}

}  // namespace
