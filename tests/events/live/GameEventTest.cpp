#include <gmock/gmock.h>

#include "kit/RoundGame.h"

namespace {

using engine::DateTime;
using testing::ElementsAre;
using testing::Pair;

class TestEvent : public GameEvent {
 public:
  using GameEvent::GameEvent;
  using GameEvent::GetSchedule;
  bool IsAvailableOffline() const override { return isOffline; }
  bool IsDisabled() const override { return isDisabled; }
  void OnIterationChanged(int now, int last) override { iterations.push_back({now, last}); }
  bool isOffline = false, isDisabled = false;
  std::vector<std::pair<int, int>> iterations;
};

DateTime At(const char* text) { return DateTime::Parse(text).value(); }

class GameEventTest : public testing::Test {
 protected:
  GameEventTest() {
    RDEventSchedule schedule;
    schedule.reference = "two_days";
    schedule.timeSlots = {{At("2026-07-01T00:00:00Z"), At("2026-07-02T00:00:00Z")},
                          {At("2026-07-03T00:00:00Z"), At("2026-07-04T00:00:00Z")}};
    m_game.Data().Schedules_2_1->SetDocuments({schedule});
    m_record->reference = "event";
    m_record->eventSchedule = "two_days";
    m_game.SetTime("2026-07-01T12:00:00Z");
  }
  RoundGame m_game;
  std::shared_ptr<RDStageEvent> m_record = std::make_shared<RDStageEvent>();
};

TEST_F(GameEventTest, RunsForThisPlayerWhenAllFits) {
  RDUserSegment nobody, everybody;
  nobody.reference = "nobody";
  everybody.reference = "everybody";
  everybody.bingoQualifiers.emplace();
  m_game.Data().UserSegments_2_1->SetDocuments({nobody, everybody});
  m_record->userSegments = {"unknown", "everybody"};
  TestEvent event(*m_game.game, std::shared_ptr<const RDStageEvent>{m_record});
  EXPECT_EQ(event.GetResourceType(), "RDStageEvent");
  EXPECT_TRUE(event.IsResourceActive());

  event.isDisabled = true;
  EXPECT_FALSE(event.IsResourceActive());
  event.isDisabled = false;
  RDLevelGate gate;
  gate.reference = "RDStageEvent";
  gate.unlockLevel = 50;
  m_game.Data().LevelGates_2_4->SetDocuments({gate});
  EXPECT_FALSE(event.IsResourceActive());
  EXPECT_TRUE(event.IsResourceActive(true));
  m_game.SetTime("2026-07-02T12:00:00Z");
  EXPECT_FALSE(event.IsResourceActive(true));
  EXPECT_TRUE(event.IsScheduleValid());

  m_game.SetTime("2026-07-01T12:00:00Z");
  auto closed = std::make_shared<RDStageEvent>(*m_record);
  closed->userSegments.push_back("nobody");
  EXPECT_FALSE(TestEvent(*m_game.game, std::shared_ptr<const RDStageEvent>{closed}).IsResourceActive(true));
}

TEST_F(GameEventTest, TellsEveryIterationOnce) {
  TestEvent event(*m_game.game, std::shared_ptr<const RDStageEvent>{m_record});
  const int first = At("2026-07-01T00:00:00Z").ToUnix(), second = At("2026-07-03T00:00:00Z").ToUnix();
  for (const char* time : {"2026-07-01T12:00:00Z", "2026-07-01T13:00:00Z", "2026-07-02T12:00:00Z",
                           "2026-07-03T12:00:00Z", "2026-07-03T13:00:00Z"}) {
    m_game.SetTime(time);
    event.IsResourceActive();
    event.ResourceStartTime();
  }
  EXPECT_THAT(event.iterations, ElementsAre(Pair(first, -1), Pair(second, first)));
}

// A ticket that opens an event which is open anyway must not look like two new iterations.
TEST_F(GameEventTest, TellsOneChangeWhenATicketOpensIt) {
  TestEvent event(*m_game.game, std::shared_ptr<const RDStageEvent>{m_record});
  const DateTime start = At("2026-07-01T11:00:00Z");
  event.SetTemporarySchedule(start, At("2026-07-02T18:00:00Z"), true);
  EXPECT_THAT(event.iterations, ElementsAre(Pair(start.ToUnix(), -1)));
  m_game.SetTime("2026-07-02T12:00:00Z");
  EXPECT_TRUE(event.IsResourceActive());
  EXPECT_EQ(event.ResourceEndTime(), At("2026-07-02T18:00:00Z"));
  event.SetTemporarySchedule(At("2026-07-02T12:00:00Z"), At("2026-07-02T20:00:00Z"), true);
  EXPECT_EQ(event.iterations.size(), 1u);
}

// Boards and goals that run at the same times would begin anew.
TEST_F(GameEventTest, IsOpenedAlone) {
  const std::shared_ptr<const RDStageEvent> record = m_record;
  TestEvent event(*m_game.game, record), other(*m_game.game, record);
  event.SetTemporarySchedule(At("2026-07-01T11:00:00Z"), At("2026-07-02T18:00:00Z"), true);
  for (auto* schedule : {&other.GetSchedule(), m_game->m_schedules->Get("two_days").get()}) {
    EXPECT_EQ(schedule->StartTime(), At("2026-07-01T00:00:00Z"));
    EXPECT_EQ(schedule->EndTime(), At("2026-07-02T00:00:00Z"));
  }
}

TEST_F(GameEventTest, AreMadeOnceAndListedWhileActive) {
  auto other = *m_record;
  other.reference = "other";
  other.eventSchedule = "";
  m_game.Data().StageEvents_2_1->SetDocuments({other, *m_record});
  auto& events = *m_game->m_StageEvents;
  const auto event = events.Get("event");
  EXPECT_EQ(events.Get(""), nullptr);
  EXPECT_EQ(events.Get("nothing"), nullptr);
  events.OnDataUpdated();
  EXPECT_EQ(events.Get("event"), event);
  EXPECT_THAT(events.GetActiveEvents(), ElementsAre(event));
  EXPECT_THAT(events.GetActiveGameEvents(), ElementsAre(event));
  EXPECT_THAT(events.GetAllGameEvents(), ElementsAre(events.Get("other"), event));
  EXPECT_EQ(events.Get("other")->ResourceStartTime(), DateTime::Max());
}

}  // namespace
