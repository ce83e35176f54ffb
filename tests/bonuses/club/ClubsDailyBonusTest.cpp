#include <gtest/gtest.h>

#include "bonuses/club/ClubsDailyBonusController.h"
#include "bonuses/club/ClubsDailyBonusItem.h"
#include "competition/clubs/ClubsController.h"
#include "kit/EconomyGame.h"
#include "kit/LeagueGame.h"
#include "kit/ServicesTest.h"
#include "refdata/records/SocialRecords.h"

namespace {

struct Bonus : ClubsDailyBonusController {
  using ClubsDailyBonusController::ClubsDailyBonusController;
  std::string GetHardCurrencyReference() const override { return item; }
  std::string item = "tokens";
};

class ClubsDailyBonusTest : public testing::Test {
 protected:
  std::string NextClaim() const { return bonus.GetCurrentClaimTime().ToIso(); }
  std::shared_ptr<ClubsDailyBonusItem> Item() {
    return game.inventory.GetItem<ClubsDailyBonusItem>(Bonus::ClubsDailyBonusMetadata);
  }

  EconomyGame game;
  Bonus bonus{*game.game};
};

}  // namespace

TEST_F(ClubsDailyBonusTest, IsPaidOnceADay) {
  struct {
    const char *device, *now, *next;  // the device's clock knows whether it is summer
  } cases[] = {{"2026-01-10T10:00:00Z", "2026-01-10T10:00:00Z", "2026-01-10T16:00:00Z"},
               {"2026-01-10T17:00:00Z", "2026-01-10T17:00:00Z", "2026-01-11T16:00:00Z"},
               {"2026-01-10T17:00:00Z", "2026-01-11T16:00:00Z", "2026-01-12T16:00:00Z"},
               {"2026-07-10T10:00:00Z", "2026-07-10T10:00:00Z", "2026-07-10T15:00:00Z"}};
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  for (auto& [device, now, next] : cases) {
    engine::HoldDeviceClock(engine::DateTime::Parse(device));
    game.SetTime(now);
    EXPECT_TRUE(bonus.CanCollectBonus()) << now;
    EXPECT_TRUE(bonus.ClaimClubBonus()) << now;
    EXPECT_EQ(game.Take(), "tokens +1 clubs_daily_bonus claim_clubs_daily_bonus\n");
    EXPECT_EQ(NextClaim(), next);
    EXPECT_FALSE(bonus.ClaimClubBonus()) << now;
    EXPECT_EQ(game.Take(), "");
  }
  engine::HoldDeviceClock({});
  unsetenv("TZ");
  tzset();
}

TEST_F(ClubsDailyBonusTest, DoesntWaitForAYearAfterAWrongClock) {
  for (const char* now : {"2028-01-10T10:00:00Z", "2027-01-10T10:00:00Z"}) {
    game.SetTime(now);
    EXPECT_TRUE(bonus.ClaimClubBonus()) << now;
    EXPECT_FALSE(bonus.ClaimClubBonus()) << now;
  }
}

TEST_F(ClubsDailyBonusTest, WhatWasNotPaidCanStillBeCollected) {
  bonus.item = "";
  EXPECT_FALSE(bonus.ClaimClubBonus());
  EXPECT_TRUE(bonus.CanCollectBonus());
  bonus.item = "tokens";
  EXPECT_TRUE(bonus.ClaimClubBonus());
}

TEST_F(ClubsDailyBonusTest, IsLargerInAGoodClub) {
  RDClubLevel first, second;
  first.reference = "1", second.reference = "2";
  second.level = 2, second.xpRequired = 100, second.clubDailyBonusAmount = 9;
  game.Data().ClubLevels_2_1->SetDocuments({first, second});
  EXPECT_EQ(bonus.CurrentBonusQuantity(), 1);
  game->m_clubs->QueryUserClub({});
  game.Answer("clubs", R"({"clubs":[{"id":"c1","experience":120}]})");
  EXPECT_EQ(bonus.CurrentBonusQuantity(), 9);
  game.Data().ClubLevels_2_1->SetDocuments({});
  EXPECT_EQ(bonus.CurrentBonusQuantity(), 0);
  EXPECT_TRUE(bonus.ClaimClubBonus()) << "that was it for today";
  EXPECT_FALSE(bonus.CanCollectBonus());
}

TEST_F(ClubsDailyBonusTest, RemembersWhatOlderVersionsWrote) {
  const auto item = Item();
  EXPECT_EQ(item->GetNextClaimTime(), -1);
  item->SetNextClaimTime(game.kServerTime);
  EXPECT_EQ(item->GetTraitString("nextClaimTime"),
            std::to_string(engine::DateTime::FromUnix(game.kServerTime).Ticks()));
  struct {
    std::int64_t ticks;
    int time;
  } cases[] = {{engine::DateTime::FromUnix(1'800'000'000).Ticks(), 1'800'000'000},
               {2'147'483'646, 1'800'000'000},
               {INT64_MAX, 1'800'000'000}};
  for (auto& [ticks, time] : cases) {
    item->SetItemTrait("nextClaimTime", std::to_string(ticks));
    EXPECT_EQ(item->GetNextClaimTime(), time) << ticks;
    EXPECT_EQ(item->GetTraitInt("nextClaimDateTime"), time) << ticks;
  }
}

class ClubsDailyBonusServiceTest : public ServicesTest {};

TEST_F(ClubsDailyBonusServiceTest, ComesFromClubAndLeagueAndOnOneDeviceOnly) {
  const auto set = [this](const char* table, const char* reference, const engine::JsonValue& fields) {
    SetRecord(m_server, table, reference, fields);
  };
  set("Features_2_1", "enable_club_leagues", engine::JsonValue::object());
  set("GameSettings_2_1", "active_club_league", {{"value", "summer"}});
  set("Leagues_2_1", "summer",
      {{"leagueId", "cup"}, {"entityType", 1}, {"hasDailyBonus", true}, {"leagueDivisions", {"bronze"}}});
  set("LeagueDivisions_2_4", "bronze", {{"leagueTiers", {"lowest"}}});
  set("LeagueTiers_2_4", "lowest", {{"dailyBonus", 10}, {"rewardScaleSet", "top_players_weekly"}});
  set("ClubLevels_2_1", "1", {{"clubDailyBonusAmount", 5}});
  {
    LeagueGame phone(m_server, "amara");
    EnterClub(phone);
    phone->m_leagues->PostScore(EntityType::Club, 5, "round", {});
    phone.Settle();
    phone->m_leagues->GetCurrentLeague(EntityType::Club)->QueryLeagueData([](bool) {});
    phone.Settle();
    const int before = phone.Owned("tokens");
    EXPECT_TRUE(Bonus(*phone.game).ClaimClubBonus());
    EXPECT_EQ(phone.Owned("tokens"), before + 15);
    phone.Settle();
  }
  LeagueGame tablet(m_server, "amara");
  EXPECT_FALSE(Bonus(*tablet.game).ClaimClubBonus());
}
