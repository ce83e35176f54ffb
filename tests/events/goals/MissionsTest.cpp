/*
 * Checks how a mission record turns a signal into an amount, and how a mission adds that amount to
 * its progress. The record's action picks the kind of signal and the value taken from it, and its
 * stages can narrow it to certain rounds. The first two tests go through the bare filter, which
 * knows no limit, and the last through a whole mission, which keeps its progress between 0 and
 * what is required.
 */
#include <gmock/gmock.h>

#include "economy/signals/GameFinishedSignal.h"
#include "events/goals/Missions.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Without stages the mission counts on all of them.
RDMission Record(int action, Refs<RDStage> stages = {}) {
  RDMission record;
  record.reference = "mission";
  record.Action = action;
  record.ReferencesForMission = std::move(stages);
  return record;
}

class MissionsTest : public testing::Test {
 protected:
  // The value -1 stands for no filter at all. A filter can give negative amounts too, so no case
  // here may expect -1 as an amount.
  int Count(const RDMission& record, const Signal& signal) {
    game.Data().Missions_2_4->SetDocuments({record});
    const auto filter = game->m_missions->CreateMissionFilter("mission");
    return filter ? filter(signal) : -1;
  }
  RoundGame game;
};

TEST_F(MissionsTest, CountWhatTheyAreFor) {
  // The new amount comes first, then the old one: coins fall by 300, the others rise by 3.
  const InventoryUpdatedSignal coins("coins", 700, 1000), gems("tokens", 5, 2), shells("shell", 5, 2);
  const LevelUpSignal levels(6, 4);
  const AddedToCollectionSignal points("summer", 30);
  // The five last numbers differ, so that a filter which reads the wrong one is noticed.
  const GameFinishedSignal round("castle_dream", 900, 1, 2, 3, 4, 5);
  struct Case {
    RDMission mission;
    // A reference, as a copy into the base type would lose which signal it is.
    const Signal& signal;
    int amount;
  };
  const Case cases[] = {{Record(2000), coins, -300},
                        {Record(2000), gems, 3},
                        {Record(2000), shells, 0},
                        {Record(2001), coins, -300},
                        {Record(2001), gems, 0},
                        {Record(2002), gems, 3},
                        {Record(2003), levels, 2},
                        {Record(2003), coins, 0},
                        {Record(2004), points, 30},
                        {Record(0), round, 900},
                        {Record(0, {"castle_dream"}), round, 900},
                        {Record(0, {"stage_1_ref"}), round, 0},
                        {Record(1), round, 1},
                        {Record(2), round, 2},
                        {Record(3), round, 3},
                        {Record(4), round, 4},
                        {Record(5, {"stage_1_ref", "castle_dream"}), round, 5}};
  for (auto& [mission, signal, amount] : cases)
    EXPECT_EQ(Count(mission, signal), amount) << mission.Action << " " << typeid(signal).name();
}

TEST_F(MissionsTest, SayWhichActionNobodyKnows) {
  CapturedLog log;
  // These lie just outside the known actions, 0 to 5 and 2000 to 2004. An unknown reference,
  // below, gives no filter either, but logs nothing.
  for (int action : {-1, 6, 2005}) {
    EXPECT_EQ(Count(Record(action), LevelUpSignal(2, 1)), -1);
    EXPECT_THAT(log.Take(), ElementsAre("error: Error unsupported mission type in mission"));
  }
  EXPECT_FALSE(game->m_missions->CreateMissionFilter("none"));
  EXPECT_THAT(log.Take(), IsEmpty());
}

TEST_F(MissionsTest, EndAtWhatTheyRequire) {
  struct Case {
    bool allOrNothing;
    int progress, amount, added;
  };
  for (auto [allOrNothing, progress, amount, added] :
       {Case{true, 3, 5, 0}, Case{true, 3, 7, 7}, Case{false, 8, 5, 2}, Case{false, 8, -20, -8}}) {
    auto record = Record(2003);
    record.RequiredProgress = 10;
    record.AllOrNothing = allOrNothing;
    game.Data().Missions_2_4->SetDocuments({record});
    auto mission = game->m_missions->CreateMission("mission", progress);
    EXPECT_EQ(mission->ProcessSignal(LevelUpSignal(20 + amount, 20)), added);
    EXPECT_EQ(mission->IsComplete(), progress + added == 10);
  }
}

}  // namespace
