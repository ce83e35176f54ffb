/*
 * Checks who is shown an alert, how often, in which order, and which event it belongs to. The
 * fixture fills the game's data with schedules and user segments and sets the clock. Each test
 * then puts in alert records and asks the game, or an Alert built by hand, for the outcome.
 */
#include "events/alerts/AlertEvents.h"
#include "kit/RoundGame.h"

namespace {

// Throws if the text is no valid time, so a typing error ends the test.
engine::DateTime At(const char* text) { return engine::DateTime::Parse(text).value(); }

class AlertsTest : public testing::Test {
 protected:
  // The clock is set to noon of the first slot of "days". "past" ended a month before and "coming"
  // starts a month later. The two segments differ in one thing besides their names: "everybody"
  // has qualifiers, if empty ones, and lets the player in, while "nobody" has none and keeps the
  // player out.
  AlertsTest() {
    RDEventSchedule days, past, coming;
    days.reference = "days";
    days.timeSlots = {{At("2026-07-01T00:00:00Z"), At("2026-07-02T00:00:00Z")},
                      {At("2026-07-03T00:00:00Z"), At("2026-07-04T00:00:00Z")}};
    past.reference = "past";
    past.timeSlots = {{At("2026-06-01T00:00:00Z"), At("2026-06-02T00:00:00Z")}};
    coming.reference = "coming";
    coming.timeSlots = {{At("2026-08-01T00:00:00Z"), At("2026-08-02T00:00:00Z")}};
    m_game.Data().Schedules_2_1->SetDocuments({days, past, coming});
    RDUserSegment nobody, everybody;
    nobody.reference = "nobody";
    everybody.reference = "everybody";
    everybody.bingoQualifiers.emplace();
    m_game.Data().UserSegments_2_1->SetDocuments({nobody, everybody});
    m_game.SetTime("2026-07-01T12:00:00Z");
  }
  // Sets the documents to a single record and returns the alert made of it, or null if the game
  // made none. The change may also replace the reference, since the lookup uses whatever the
  // record holds afterwards.
  std::shared_ptr<Alert> Make(const std::function<void(RDAlert&)>& change) {
    RDAlert record;
    record.reference = "alert" + std::to_string(m_made++);
    change(record);
    m_game.Data().Alerts_2_1->SetDocuments({record});
    return m_game->m_alerts->Get(record.reference);
  }
  RoundGame m_game;
  int m_made = 0;
};

TEST_F(AlertsTest, ReachOnlyWhomTheyAreMeantFor) {
  struct {
    std::function<void(RDAlert&)> change;
    bool isShown;
  } const cases[]{
      {[](auto&) {}, true},
      {[](auto& alert) { alert.eventSchedule = "days"; }, true},
      {[](auto& alert) { alert.eventSchedule = "past"; }, true},  // no limit
      {[](auto& alert) { alert.eventSchedule = "coming"; }, false},
      {[](auto& alert) { alert.userSegments = {"everybody"}; }, true},
      {[](auto& alert) {
         // A single segment that keeps the player out is enough.
         alert.userSegments = {"everybody", "nobody"};
       },
       false},
      {[](auto& alert) { alert.newUserOnly = true; }, false},
  };
  // The message is printed after Make has counted up, so a failure of "alert0" shows 1.
  for (auto& [change, isShown] : cases) EXPECT_EQ(Make(change)->CanShowUser(), isShown) << m_made;
  // A segment that doesn't exist leaves no alert at all, rather than one that is not shown.
  EXPECT_EQ(Make([](auto& alert) { alert.userSegments = {"unknown"}; }), nullptr);
}

// Each run of the game has new alerts, over what the device has stored.
TEST_F(AlertsTest, ShowOnceARunAndSoOftenInEachIteration) {
  RDAlert record;
  record.reference = "alert";
  record.maxShowCount = 2;
  const auto shown = std::make_shared<RDAlert>(record);
  // Builds a new Alert over the same record, as a new start of the game would. Just the stored
  // count carries over from one to the next.
  const auto run = [&] { return Alert(*m_game.game, shown, m_game->m_schedules->Get("days"), {}); };
  // One day in each slot of "days", so the second round is a new iteration.
  for (const char* day : {"2026-07-01T12:00:00Z", "2026-07-03T12:00:00Z"}) {
    m_game.SetTime(day);
    for (int view = 0; view < 2; ++view) {
      Alert alert = run();
      EXPECT_TRUE(alert.CanShowUser()) << day << view;
      alert.UpdateViewed();
      // The record would allow a second view, but not within the same run.
      EXPECT_FALSE(alert.CanShowUser());
      // On the second day this starts at 1 again, so the count belongs to the slot.
      EXPECT_EQ(alert.GetShowCount(), view + 1);
    }
    // A third run in the same slot finds the count at its maximum of 2.
    EXPECT_FALSE(run().CanShowUser());
  }
}

TEST_F(AlertsTest, ComeInTheOrderOfTheirPriorities) {
  const auto late = Make([](auto&alert) { alert.priority = 5; }), soon = Make([](auto&alert) { alert.priority = 1; });
  EXPECT_LT(Alert::CompareAlertPriority(soon.get(), late.get()), 0);
  EXPECT_GT(Alert::CompareAlertPriority(late.get(), soon.get()), 0);
  // Null sorts before any alert here, and comparing it doesn't crash.
  EXPECT_LT(Alert::CompareAlertPriority(nullptr, late.get()), 0);
}

TEST_F(AlertsTest, BelongToTheEventOfTheirName) {
  const auto alert = Make([](auto& record) { record.reference = "news"; });
  RDAlertEvent own, other;
  own.reference = "news";
  other.reference = "other";
  // Naming the alert here does not connect them. Just an event with the same reference as the
  // alert gets it.
  other.alertReference = "news";
  m_game.Data().AlertEvents_2_4->SetDocuments({own, other});
  EXPECT_EQ(m_game->m_alertEvents->Get("news")->m_alert, alert);
  EXPECT_EQ(m_game->m_alertEvents->Get("other")->m_alert, nullptr);
}

}  // namespace
