/*
 * Checks when feature switches and game settings take up new data, what they answer for missing or
 * odd records, and which texts count as numbers. The tables are written as JSON straight into a
 * TestStore, so no service is involved. Features and GameSettings keep to what they know until
 * OnDataUpdated, whereas Casual::GameSettings sees a load at once, and the order of loads,
 * questions and updates in the tests rests on that.
 */
#include "refdata/Features.h"
#include "refdata/GameSettings.h"
#include "refdata/NumberText.h"
#include "refdata/TestStore.h"

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Features, AreOnWhileTheirRecordCanBeSeenAndAnswerTheSameUntilTheNextUpdate) {
  TestStore store;
  Features features(store.operator->());
  EXPECT_FALSE(features.GetValue("shop")) << "nothing is loaded";
  auto load = [&](const std::string& entities) {
    store->GetBaseDataStore().LoadData(R"({"Features_2_1": {"entities": [)" + entities + "]}}", DataSource::Disk);
  };
  // "shop" leaves out the enabled field and still counts as on. "old" is switched off outright,
  // and "later" asks for version 9.0.
  load(R"({"document": {"reference": "old", "enabled": false}}, {"document": {"reference": "shop"}},
          {"document": {"reference": "later", "minimum_version": [{"Version": "9.0", "Platform": 0}]}})");
  EXPECT_TRUE(features.GetValue("shop")) << "the question that came too early is forgotten";
  // An empty name is simply off, and "Shop" shows that upper and lower case matter.
  for (std::string name : {"", "old", "later", "Shop"}) EXPECT_FALSE(features.GetValue(name)) << name;
  // This load has no "shop" and no longer disables "old", yet both answers stay as they were. Only
  // OnDataUpdated turns them round.
  load(R"({"document": {"reference": "old"}})");
  EXPECT_TRUE(features.GetValue("shop"));
  EXPECT_FALSE(features.GetValue("old"));
  features.OnDataUpdated();
  EXPECT_FALSE(features.GetValue("shop"));
  EXPECT_TRUE(features.GetValue("old"));
}

TEST(GameSettings, AnswerTheDefaultForWhatIsMissingOrUnreadable) {
  TestStore store;
  GameSettings settings(store.operator->());
  Casual::GameSettings framework(store.operator->());
  EXPECT_EQ(settings.GetFloat("RoundCountdownTime", 5), 5);
  // Take also empties the log, so each later check sees only the lines written since the one
  // before.
  EXPECT_THAT(store.log.Take(), ElementsAre("error: Invalid game settings data"));
  // The records cover a number with spaces around it, a fraction, a null value and a record
  // without any value.
  store->GetBaseDataStore().LoadData(R"({"GameSettings_2_1": {"entities": [
    {"document": {"reference": "three", "value": " 3 "}}, {"document": {"reference": "half", "value": "0.5"}},
    {"document": {"reference": "none", "value": null}}, {"document": {"reference": "default"}}]}})",
                                     DataSource::Disk);
  EXPECT_EQ(framework.GetInt("three", 7), 3) << "the framework sees fresh data at once";
  EXPECT_EQ(settings.GetInt("three", 7), 7) << "the game after the update";
  settings.OnDataUpdated();
  EXPECT_THAT(store.log.Take(), ElementsAre("error: Invalid game settings data"));
  EXPECT_EQ(settings.GetInt("three", 7), 3);
  // A fraction is not cut down to a whole number: "0.5" gives GetInt its default 7, while GetFloat
  // reads the same text as 0.5.
  EXPECT_EQ(settings.GetInt("half", 7), 7);
  EXPECT_EQ(settings.GetFloat("half", 7), 0.5f);
  // Three kinds of nothing differ for GetString. A null value gives nullopt, a record without the
  // field gives an empty string, and only a missing record gives the default "x".
  EXPECT_EQ(settings.GetString("none", "x"), std::nullopt);
  EXPECT_EQ(settings.GetInt("none", 7), 7);
  EXPECT_EQ(settings.GetString("default", "x"), "");
  EXPECT_EQ(settings.GetString("sweets", "x"), "x");
  EXPECT_EQ(framework.GetString("sweets"), std::nullopt);
  EXPECT_EQ(framework.GetFloat("sweets", 2.5f), 2.5f);
  // Single records that are missing or unreadable are answered quietly; the error is kept for when
  // the settings as a whole are not there.
  EXPECT_THAT(store.log.Take(), IsEmpty());
}

TEST(NumberText, ReadsWhatPeopleWrite) {
  // Blanks around the number and one sign directly before the digits are allowed. 2147483647 is
  // the largest int that fits, and 99999999999 gives nothing instead of wrapping round. Fractions,
  // thousands commas, hex and trailing letters are refused whole, not read up to the first bad
  // character.
  for (auto [text, number] :
       std::initializer_list<std::pair<const char*, std::optional<int>>>{{"12", 12},
                                                                         {" -3\t", -3},
                                                                         {"+4", 4},
                                                                         {"2147483647", 2147483647},
                                                                         {"12.5", {}},
                                                                         {"1,200", {}},
                                                                         {"99999999999", {}},
                                                                         {"", {}},
                                                                         {"-", {}},
                                                                         {"+-4", {}},
                                                                         {"- 4", {}},
                                                                         {"0x1", {}},
                                                                         {"4a", {}}})
    EXPECT_EQ(ParseInt(text), number) << text;
  // Floats are read more freely. Commas before the point are dropped, so "1,200.5" is 1200.5, but
  // "0,5" is 5 and not a half. A comma after the point is refused, as in "1.5,0". A minus may
  // stand behind the number, and brackets mean the same, so "(12)" is -12. The words nan and inf
  // are not numbers here.
  for (auto [text, number] : std::initializer_list<std::pair<const char*, std::optional<float>>>{{"0.5", 0.5f},
                                                                                                 {"1e3", 1000.f},
                                                                                                 {"1,200.5", 1200.5f},
                                                                                                 {" 12- ", -12.f},
                                                                                                 {"(12)", -12.f},
                                                                                                 {".5", 0.5f},
                                                                                                 {"¤ 5", 5.f},
                                                                                                 {"-1.5E-1", -0.15f},
                                                                                                 {"", {}},
                                                                                                 {"five", {}},
                                                                                                 {"1.2.3", {}},
                                                                                                 {"--1", {}},
                                                                                                 {"0,5", 5.f},
                                                                                                 {"nan", {}},
                                                                                                 {"inf", {}},
                                                                                                 {"1.5,0", {}}})
    EXPECT_EQ(ParseFloat(text), number) << text;
}
