/*
 * Checks which keys the analytics records hold, in which order and with which values. Content
 * writes a record as one line of key=value pairs in the order of its keys, so a comparison with a
 * fixed text catches a missing, renamed or moved key as well as a wrong value.
 */
#include <gmock/gmock.h>

#include "analytics/records/ClubRecords.h"
#include "analytics/records/EventRecords.h"
#include "analytics/records/ReportRecords.h"
#include "analytics/records/RoundRecords.h"
#include "analytics/records/StoreRecords.h"
#include "kit/CapturedLog.h"

namespace {

enum class ClubRole { OWNER, ADMIN };

std::string Content(const CasualTallixData& data) {
  std::string text;
  // The values are printed as JSON, which keeps text, numbers and null apart: "1" with quotes is a
  // string.
  for (auto& key : data.GetKeys()) text += key + "=" + engine::JsonText(data.GetData(key)) + " ";
  return text;
}

}  // namespace

// This lets the role be written by its name, as "ADMIN" instead of a number.
JSON_ENUM(ClubRole, OWNER, ADMIN)

TEST(AnalyticsRecords, HoldTheirKeysInOrder) {
  MatchRoundEnd round{.baseGameIdentifier = "id", .currentBetPerCard = 200, .totalCards = 4, .matchCost = 800};
  // An empty name is not the same as none: this one is written as "", while the second power-up,
  // never set, is written as null.
  round.powerup1 = "";
  round.totalDaubs = 7;
  round.manualDaub = true;
  // The rewards are added behind the round's own values. The total_daubs of 99 collides with the 7
  // set above, and the 7 stays.
  round.rewards = {{"total_coins", 1200}, {"total_xp", 40}, {"total_daubs", 99}};
  std::string end = Content(LMLogMatchRoundEnd(round));
  EXPECT_TRUE(
      end.starts_with("bet_per_card=200 number_of_cards=4 match_cost=800 stage_name=null single_bingo_count=0 "));
  EXPECT_TRUE(
      end.ends_with("auto_replay_round=false manual_daub=true total_coins=1200 total_xp=40 base_game_id=\"id\" "));
  EXPECT_THAT(end, testing::HasSubstr("power_up_reel_1=\"\" power_up_reel_2=null"));
  EXPECT_THAT(end, testing::HasSubstr("total_daubs=7 ")) << "a reward can't take the place of a fact";

  // Some values change their form on the way: the price 2 becomes 2.0, and the season's end at
  // Unix second 60 becomes a text one minute after the start of 1970, while the league's own end
  // stays the number 60. Lists are numbered from 1, as in item_1 and amount_1. Keys given as a map
  // keep the order they were given in.
  for (auto& [record, content] : std::vector<std::pair<CasualTallixData, std::string>>{
           {LMLogMatchRoundStart(4, 200, 2, 60, 3.5f, true, 800, "paris", false),
            "number_of_cards=4 bet_per_card=200 bet_tier=2 total_called=60 call_interval=3.5 autodaub=true "
            "match_cost=800 "
            "stage_name=\"paris\" manual_daub=false "},
           {LMLogLTOAction("offer", "Success", 4.99, 3600, {{"coins", 5000}, {"tokens", 20}}),
            "lto_name=\"offer\" purchase_result=\"Success\" price=4.99 duration=3600 item_1=\"coins\" amount_1=5000 "
            "item_2=\"tokens\" amount_2=20 "},
           {CLogSaleItemPurchaseState("sale", 2, {}, VexoPurchaseResult::InProgress, "gems", 3),
            "sale_reference=\"sale\" price=2.0 custom_payload=null purchase_result=\"inprogress\" "
            "virtual_currency=\"gems\" "
            "virtual_cost=3 "},
           {CLogClubChangeRole("c", "m", ClubRole::ADMIN), "club_id=\"c\" changed_user_id=\"m\" new_role=\"ADMIN\" "},
           {CLogLeaguePost({.season_end_time = engine::DateTime::FromUnix(60), .league_season_end_time = 60}),
            "amount_collected=0 source=null entity_type=null entity_id=null success=false league_ref=null "
            "league_id=null "
            "tier_index=0 season_end_time=\"1970-01-01T00:01:00Z\" leauge_season_end_time=60 current_score=0 "
            "division=null "
            "tier_display_number=0 "},
           {CLogStringData(engine::OrderedMap<std::string, std::string>{{"b", "1"}, {"a", "2"}}), "b=\"1\" a=\"2\" "},
           {CLogStringData(engine::OrderedMap<std::string, std::string>{}), ""}}) {
    EXPECT_EQ(Content(record), content);
  }
  CapturedLog log;
  // A key that isn't there gives null and an error in the log, not an exception.
  EXPECT_TRUE(LMLogIntervalBonus(true).GetData("other").is_null());
  EXPECT_THAT(log.Take(), testing::ElementsAre("error: CasualTallixData: Error missing key: other"));
}
