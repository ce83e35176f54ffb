/*
 * Tests two checks on hand-written content. TableJoiner takes tables as objects keyed by reference
 * and turns them into one document of entities, while TextCheck gathers texts from tables, scenes
 * and code and looks for them in the table of texts. Both are used alike: content is added piece
 * by piece, and then the complaints are read. Complaints that need several pieces don't depend on
 * which came first.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "refdata/join/TableJoiner.h"
#include "refdata/join/TextCheck.h"
#include "refdata/records/SettingRecords.h"

using testing::ElementsAre;
using testing::IsEmpty;

TEST(TableJoiner, JoinsTablesInTheirOrderAndMovesTestValuesBesideTheRecord) {
  TableJoiner joiner;
  // The key of a row becomes its reference unless the row names one itself: "shop, old" ends up as
  // "shop". Rows without test values still get an empty list of them.
  joiner.Add("Features_2_1", R"({"goals_system": {}, "shop, old": {"reference": "shop", "enabled": false}})");
  // The alternative values leave the record and stand beside it in the entity, so the document
  // part holds the record's own fields alone.
  joiner.Add("Stages_2_1", R"({"cove": {"name": "Cove", "alt_values": [
    {"args": "names:new", "attribute": "name", "value": "Bay"}]}})");
  // Defines the group names:new after the table that already uses it. There is no complaint, so
  // such names are checked against all tables and not at the moment of adding.
  joiner.Add("TornelTests_2_1", R"({"names": {"abGroups": [{"name": "new"}]}})");
  EXPECT_THAT(joiner.Complaints(), IsEmpty());
  // Both sides are parsed, so spacing makes no difference.
  EXPECT_EQ(engine::ParseJsonValue(joiner.Document()), engine::ParseJsonValue(R"({
    "Stages_2_1": {"entities": [{"document": {"reference": "cove", "name": "Cove"},
                                 "alt_values": [{"args": "names:new", "attribute": "name", "value": "Bay"}]}]},
    "Features_2_1": {"entities": [{"document": {"reference": "goals_system"}, "alt_values": []},
                                  {"document": {"reference": "shop", "enabled": false}, "alt_values": []}]},
    "TornelTests_2_1": {"entities": [{"document": {"reference": "names", "abGroups": [{"name": "new"}]}, "alt_values": []}]}})"));
}

TEST(TableJoiner, WritesOutSlotsThatComeAgain) {
  TableJoiner joiner;
  // The first slot stands for two, and "times" counts the original. 28 days after 2027-12-30 is
  // 2028-01-27, and the end moves from January 6 to February 3. The two repeat fields are gone
  // from the result, and a slot without them passes through unchanged.
  joiner.Add("Schedules_2_1", R"({"fair": {"timeSlots": [
    {"startTimestamp": "2027-12-30T00:00:00Z", "endTimestamp": "2028-01-06T12:00:00Z", "everyDays": 28, "times": 2},
    {"startTimestamp": "2030-01-01T00:00:00Z", "endTimestamp": "2030-01-02T00:00:00Z"}]}})");
  EXPECT_THAT(joiner.Complaints(), IsEmpty());
  EXPECT_EQ(engine::ParseJsonValue(joiner.Document()), engine::ParseJsonValue(R"({
    "Schedules_2_1": {"entities": [{"document": {"reference": "fair", "timeSlots": [
      {"startTimestamp": "2027-12-30T00:00:00Z", "endTimestamp": "2028-01-06T12:00:00Z"},
      {"startTimestamp": "2028-01-27T00:00:00Z", "endTimestamp": "2028-02-03T12:00:00Z"},
      {"startTimestamp": "2030-01-01T00:00:00Z", "endTimestamp": "2030-01-02T00:00:00Z"}]}, "alt_values": []}]}})"));
}

TEST(TableJoiner, NamesWhatAPlayerWouldTripOver) {
  struct {
    const char* table;
    const char* text;
    const char* complaint;
  } cases[] = {
      {"Stages_1", "{}", "Stages_1: there is no such table in refdata/records/Tables.h"},
      {"Stages_2_1", "{", "Stages_2_1: line 1: Missing a name for object member. (at byte 1)"},
      {"Stages_2_1", R"({"cove": {"name": "A\nB"}
         "bay": {}})",
       "Stages_2_1: line 2: Missing a comma or '}' after an object member. (at byte 35)"},
      {"Stages_2_1", R"({"cove": {"nmae": "Cove"}})", "Stages_2_1: cove: nmae: there is no such field"},
      {"Stages_2_1", R"({"cove": {"cardOptions": [{"cardCount": "4"}]}})",
       "Stages_2_1: cove: cardOptions[0].cardCount: expected a whole number"},
      {"Stages_2_1", R"({"cove": {}, "cove": {}})", "Stages_2_1: cove: stands twice"},
      {"Stages_2_1", R"({"cove": {"jackpots": ["mini"]}})",
       "Stages_2_1: cove: jackpots[0]: Jackpots_2_1 has no row \"mini\""},
      {"Stages_2_1", R"({"cove": {"bonusGameRef": "wheel"}})",
       "Stages_2_1: cove: bonusGameRef: PrizeWheels_2_1 or FiftyFifty_2_1 has no row \"wheel\""},
      {"RewardGroups_2_1", R"({"coins": {"Rewards": [{"ItemName": "coin"}]}})",
       "RewardGroups_2_1: coins: Rewards: Items_2_4 has no row \"coin\""},
      {"TornelTests_2_1", R"({"a": {"abGroups": [{"name": "b"}],
         "alt_values": [{"args": "a:b", "attribute": "entityType", "value": 1.5}]}})",
       "TornelTests_2_1: a: for a:b: entityType: expected a whole number"},
      {"TornelTests_2_1", R"({"a": {"abGroups": [{"name": "b"}],
         "alt_values": [{"args": "a:b", "attribute": "kind", "value": 1}]}})",
       "TornelTests_2_1: a: for a:b: kind: there is no such field"},
      {"Stages_2_1", R"({"cove": {"alt_values": [{"args": "a:c", "attribute": "name", "value": "Bay"}]}})",
       "Stages_2_1: cove: for a:c: alt_values: there is no test group \"a:c\""},
      {"Stages_2_1", R"({"cove": {"alt_values": [{"group": "a:c"}]}})",
       "Stages_2_1: cove: alt_values[0].group: there is no such field"},
      {"GameTips_2_1", R"({"tip": {"imagePath": "stages/cove"}})",
       "GameTips_2_1: tip: imagePath: there is no picture \"stages/cove\""},
      {"Schedules_2_1", R"({"fair": {"timeSlots": [{"everyDay": 28}]}})",
       "Schedules_2_1: fair: timeSlots[0].everyDay: there is no such field"},
      {"GachaEvents_2_2", R"({"fair": {}})",
       "GachaEvents_2_2: fair: HUDIconReference: HudIcons_2_1 has no row \"default\""},
  };
  for (auto& c : cases) {
    // A joiner of its own for each case, so that rows from another case can't satisfy a reference.
    TableJoiner joiner;
    // Makes one picture known. The case that asks for stages/cove fails because that isn't it.
    joiner.Know("Art", {"stages/bay"});
    joiner.Add(c.table, c.text);
    // The match is exact: one mistake must give one complaint, without others that follow from it.
    EXPECT_THAT(joiner.Complaints(), ElementsAre(c.complaint)) << c.text;
  }
}

TEST(TextCheck, NamesWhatPlayersReadAndTheTableOfTextsLacks) {
  engine::JsonValue whole, halfDone;
  // Fills in each language the enumeration names, so a language added later is covered without a
  // change here.
  for (auto& [language, key] : engine::JsonEnumNames<RDLocalization::LanguageKey>::values) whole[language] = "Play";
  // Copied before the two languages are taken out, so that "whole" stays complete.
  halfDone = whole;
  halfDone.erase("Korean"), halfDone.erase("Russian");
  TextCheck texts;
  // The key has a real line break here, while the scene below writes a backslash and an n. They
  // match, so the escape is resolved before the lookup.
  texts.AddTable("Localizations_2_1", engine::JsonText({{"Play", {{"translationData", whole}}},
                                                        {"Tap\nhere", {{"translationData", halfDone}}}}));
  // Of these texts just the stage's name is looked up; the mode and the name of the bundle draw no
  // complaint.
  texts.AddTable("Stages_2_1", R"({"cove": {"name": "Cove", "mode": "Standard", "bundle": {"name": "cove_art"}}})");
  // One line here is reported, "Good luck!". The note behind #, the path Start/Label, the value
  // with $ and the tag "x2" aren't taken for texts that need a row.
  texts.AddScene("Lobby", R"(# text="A note"
Start = ui/button: 10x10 text=Play hint="Tap\nhere" sprite=Round
  + LMButton text=Start/Label
  Amount: 0x0 $text="$amount"
    + LMText localizedTag="x2" size=30
    + LMText localizedTag="Good luck!"
)");
  // Both branches of a condition are looked up, and neighbouring literals are joined with their
  // escapes resolved before they are. The settings key, "Seven" with false behind it and the path
  // of the popup's contents pass without complaint.
  texts.AddCode("Lobby.cpp", R"code(
    settings.SetText("last_sceneview", "Lobby");
    m_amount->SetText("Seven", false);
    m_title->SetText(isOpen ? "Play" : "Closed (for now)", true);
    OkPopup::CreateWithOk(this, &GetObject(), "It is "
                          "late.\nGo \"home\"!", "PopupContents/Error", Bind(this, [this] { Leave(); }), "Leave");
  )code");
  // "Tap\nhere" has a row, so it is reported for its missing languages and not as an unknown text.
  EXPECT_THAT(texts.Complaints(), ElementsAre("Stages_2_1: cove: Localizations_2_1 has no row \"Cove\"",
                                              "Localizations_2_1: Tap\nhere: is not there in Korean, Russian",
                                              "Lobby: Localizations_2_1 has no row \"Good luck!\"",
                                              "Lobby.cpp: Localizations_2_1 has no row \"Closed (for now)\"",
                                              "Lobby.cpp: Localizations_2_1 has no row \"It is late.\nGo \"home\"!\"",
                                              "Lobby.cpp: Localizations_2_1 has no row \"Leave\""));
}
