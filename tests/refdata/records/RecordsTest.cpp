/*
 * Checks that records survive being written and read, as JSON text and as MsgPack, and that
 * loosely written input still lands in the right fields. The first test goes through each record
 * type of the table list with default values, and the others take single types for enumerations,
 * dates, event references and test filters.
 */
#include <gmock/gmock.h>

#include "engine/base/MsgPack.h"
#include "refdata/records/GameModifierRecords.h"
#include "refdata/records/LobbyRecords.h"
#include "refdata/records/RecordType.h"
#include "refdata/records/ScheduleRecords.h"
#include "refdata/records/StageRecords.h"
#include "refdata/records/TornelRecords.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The list of tables takes a macro for each of its two kinds of entry, and both get the same one
// here. A table added to the list is thereby tested without a change in this file.
std::vector<const RecordType*> AllTypes() {
#define TYPE_(table, Record, ...) &RecordTypeOf<Record>(),
  return {REFDATA_TABLES(TYPE_, TYPE_)};
}

}  // namespace

TEST(Records, AreTheSameAfterBothOfTheirForms) {
  for (auto* type : AllTypes()) {
    // Reading an empty object gives a record with all its defaults.
    engine::JsonIn empty("{}");
    std::string text, rich, back, unpacked;
    auto record = type->read(empty);
    type->write(text, *record);
    engine::JsonIn in(text, engine::JsonIn::Strict);
    type->write(back, *type->read(in));
    EXPECT_EQ(back, text) << type->name;

    {
      // Works by its lifetime: while it exists, write produces the rich form that the MsgPack
      // conversion takes. The braces end it before anything else is written.
      engine::RichJson isRich;
      type->write(rich, *record);
    }
    engine::JsonIn packed(engine::MsgPackToJson(engine::RichJsonToMsgPack(rich)));
    type->write(unpacked, *type->read(packed));
    const std::string utc = "00:00:00Z";  // the binary form knows no other dates
    // Takes the Z, 8 characters behind the start of the match, off each date. The match is then
    // gone, so the search comes to an end.
    for (auto at = unpacked.find(utc); at != unpacked.npos; at = unpacked.find(utc)) unpacked.erase(at + 8, 1);
    EXPECT_EQ(unpacked, text) << type->name;
  }
}

TEST(Records, ReadEnumerationsDatesAndNumbersInAllTheirForms) {
  // An enumeration is given by name here, a number as text, and "sweets" holds an empty object;
  // none of it stops the reading.
  auto stage = engine::FromJson<RDStage>(R"({"bonusGameType": "FiftyFifty", "unlockLevel": "42", "sweets": {}})");
  EXPECT_EQ(stage.bonusGameType, RDBonusGame::BonusGameType::FiftyFifty);
  EXPECT_EQ(stage.unlockLevel, 42);
  EXPECT_EQ(stage.name, "Unnamed");
  EXPECT_EQ(engine::FromJson<RDStage>(R"({"bonusGameType": 1})").bonusGameType, stage.bonusGameType);
  EXPECT_EQ(engine::FromJson<RDStage>("{}").bonusGameType, RDBonusGame::BonusGameType::None);
  // The same 1 that means FiftyFifty in a stage is a PrizeWheel here, because GameType has its own
  // numbering and BonusType translates it.
  EXPECT_EQ(engine::FromJson<RDPrizeWheel>(R"({"GameType": 1})").BonusType(), RDBonusGame::BonusGameType::PrizeWheel);
  // Noon and midnight are among the hours, as those go wrong first where a 12-hour clock is
  // involved.
  for (auto [text, hour] : std::initializer_list<std::pair<const char*, int>>{{"2019-05-01T10:30:00Z", 10},
                                                                              {"2019-05-01T12:30:00Z", 12},
                                                                              {"2019-05-01T00:30:00Z", 0},
                                                                              {"2019-05-01T15:30:00Z", 15}}) {
    std::string slot = std::string(R"({"startTimestamp": ")") + text + "\"}";
    auto packed = engine::RichJsonToMsgPack(slot);
    EXPECT_EQ(engine::FromMsgPack<RDEventSchedule::TimeSlot>(packed).startTimestamp.GetParts().hour, hour) << text;
  }
}

TEST(Records, OfEventsAnswerWhereTheirScheduleSegmentsAndSignsAre) {
  RDGameModifierEvent modifier;
  modifier.schedule = "weekly";
  // Asked through the interface, as code that handles events of several kinds would do.
  const IRDGameEvent& event = modifier;
  EXPECT_EQ(event.GetScheduleReference(), "weekly");
  EXPECT_THAT(event.GetUserSegmentReferences(), ElementsAre("")) << "always one, also when it is empty";
  RDStageEvent stage;
  stage.eventSchedule = "daily";
  stage.hudIconReference = "sun";
  stage.lobbyBanner = "beach";
  const IRDGameEvent& stageEvent = stage;
  EXPECT_EQ(stageEvent.GetScheduleReference(), "daily");
  EXPECT_EQ(stageEvent.GetHudIconReference(), "sun");
  EXPECT_EQ(stageEvent.GetLobbyBannerReference(), "beach");
  // Unlike the modifier above, a stage event without segments gives an empty list and not one
  // empty reference.
  EXPECT_THAT(stageEvent.GetUserSegmentReferences(), testing::IsEmpty());
}

TEST(Records, OfTestFiltersTravelByNameWithTheirDatesInOneForm) {
  // The argument is written as text even if it came as a number. Names are case-sensitive:
  // "inshard" is unknown and falls back to NewUserAfterDate, which needs a date, so "3" becomes
  // empty. Dates move to UTC, 10:30 at +02:00 becoming 08:30Z, and a missing argument is written
  // as null.
  struct {
    const char* read;
    const char* written;
  } cases[] = {
      {R"({"function":"InShard","curry":3})", R"({"function":"InShard","curry":"3"})"},
      {R"({"function":"inshard","curry":"3"})", R"({"function":"NewUserAfterDate","curry":""})"},
      {R"({"function":"UserPredates","curry":"2019-05-01T10:30:00+02:00"})",
       R"({"function":"UserPredates","curry":"2019-05-01T08:30:00Z"})"},
      {R"({"function":"AppVersionGE"})", R"({"function":"AppVersionGE","curry":null})"},
  };
  for (auto& c : cases) EXPECT_EQ(engine::ToJson(engine::FromJson<ABFilterConfig>(c.read)), c.written);
  // A test made from a name alone already has its control group, which is the default.
  EXPECT_EQ(engine::ToJson(RDTornelTest("coins").abGroups), R"([{"name":"coins_CONTROL","default":true,"weight":1}])");
}
