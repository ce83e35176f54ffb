/*
 * Tests how goals are timed, counted, paid and repeated, first through a timer alone and then
 * through a whole game that runs on records made here. A fixture puts the records in place, loads
 * them through the goals controller, wins rounds by signal and plays the service's part by
 * answering the requests that the game collects. What a round brings reaches a goal only by that
 * detour: the win is posted, and the progress changes when the service is next asked. The tests of
 * older events build on the same fixture and add a schedule.
 */
#include <gmock/gmock.h>

#include "competition/scoreboards/ScoreboardController.h"
#include "economy/signals/GameFinishedSignal.h"
#include "events/goals/GoalEvents.h"
#include "events/goals/GoalTexts.h"
#include "events/goalsets/GoalsController.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "kit/RoundGame.h"
#include "refdata/records/RewardRecords.h"
#include "refdata/records/ScheduleRecords.h"
#include "refdata/records/SettingRecords.h"
#include "ui/popups/ToasterManager.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Throws on text that doesn't parse, so a mistyped time ends the test instead of passing as some
// other moment.
engine::DateTime Time(const char* text) { return engine::DateTime::Parse(text).value(); }

// Cycles begin at 11:00 UTC, on Sundays for a week or on any day for a day, and the first begins
// at the first such moment that follows the opening. A set that opens on Wednesday, 1 May 2019,
// waits until Sunday, 5 May; one that opens that Sunday at 12:00 waits until 12 May. A cycle's
// start belongs to it and its end doesn't: at 11:00:00 on 12 May the next one has begun. The end
// of the whole set is outside, too.
TEST(GoalSetTimer, CutsItsTimeIntoCycles) {
  constexpr auto kSunday = GoalSetCycleStartDay::Sunday, kAny = GoalSetCycleStartDay::Any;
  struct Case {
    GoalSetCycleStartDay day;
    const char *opens, *now, *start, *end;  // without a start it doesn't run
  };
  for (auto& c : std::vector<Case>{
           {kSunday, "2019-05-01T10:00:00Z", "2019-05-05T10:59:59Z", "", ""},
           {kSunday, "2019-05-01T10:00:00Z", "2019-05-05T11:00:00Z", "2019-05-05T11:00:00Z", "2019-05-12T11:00:00Z"},
           {kSunday, "2019-05-01T10:00:00Z", "2019-05-12T10:59:59Z", "2019-05-05T11:00:00Z", "2019-05-12T11:00:00Z"},
           {kSunday, "2019-05-01T10:00:00Z", "2019-05-12T11:00:00Z", "2019-05-12T11:00:00Z", "2019-05-19T11:00:00Z"},
           {kSunday, "2019-05-05T12:00:00Z", "2019-05-12T10:00:00Z", "", ""},
           {kSunday, "0001-01-01T00:00:00Z", "2019-05-12T11:00:00Z", "2019-05-12T11:00:00Z", "2019-05-19T11:00:00Z"},
           {kAny, "2019-05-01T12:30:00Z", "2019-05-02T10:00:00Z", "", ""},
           {kAny, "2019-05-01T10:00:00Z", "2019-05-02T10:00:00Z", "2019-05-01T11:00:00Z", "2019-05-02T11:00:00Z"},
           {kAny, "2019-05-01T10:00:00Z", "2019-06-01T00:00:00Z", "", ""}}) {
    RDGoalSet record;
    record.startTimestamp = Time(c.opens);
    record.endTimestamp = Time("2019-06-01T00:00:00Z");
    record.cycleSchedule.startDay = c.day;
    const auto timer = GoalSetTimer::Of(record).value();
    const bool isActive = timer.IsActive(Time(c.now));
    // The times are asked for only while the timer is active; otherwise both sides are empty.
    EXPECT_EQ(isActive ? timer.GetLatestStartTime(Time(c.now)).ToIso() : "", c.start) << c.opens << " " << c.now;
    EXPECT_EQ(isActive ? timer.GetEndTime(Time(c.now)).ToIso() : "", c.end) << c.opens << " " << c.now;
    // The number of a cycle and its start have to agree: going by the iteration must lead to the
    // same moment as looking back from now.
    const int iteration = timer.GetCurrentIteration(Time(c.now));
    EXPECT_EQ(isActive ? timer.GetCycleIterationStartTime(iteration).ToIso() : "", c.start) << iteration;
  }
}

// Each goal asks for coins, "coins_100" for 100 of them, and pays a gem.
class GoalSetsTest : public testing::Test {
 protected:
  GoalSetsTest() {
    game.ReachLevel(5);
    // Noon is an hour past the daily change at 11:00, so the running day began at 1780311600, the
    // number in which the names of the boards end.
    game.SetTime("2026-06-01T12:00:00Z");
    game->m_scoreboards->LoadSaveData();
    game.Data().Missions_2_4->SetDocuments({Named<RDMission>("coins")});
    // IsScalable lets the reward grow with an event: one token for a daily goal, two in an event
    // of two whole days.
    game.Data().RewardGroups_2_1->SetDocuments({Named<RDRewardGroup>(
        "gem", [](auto& group) { group.Rewards = {{.ItemName = "tokens", .IsScalable = true}}; })});
    SetGoals({100, 200}, [](auto&) {});
    // Two places, because one place takes a single set.
    game.Data().GoalSetItems_2_1->SetDocuments({Named<RDGoalSetItem>("place"), Named<RDGoalSetItem>("other_place")});
  }
  // The change runs last, so it can override whatever is set here.
  void SetGoals(std::vector<int> amounts, std::function<void(RDGoal&)> change) {
    std::vector<RDGoal> goals;
    for (int coins : amounts)
      goals.push_back(Named<RDGoal>("coins_" + std::to_string(coins), [&](auto& goal) {
        goal.displayName = "Win " + std::to_string(coins);
        goal.missionReference = "coins";
        goal.baseRequirement = coins;
        goal.goalRewards = {{.rewardGroupReference = "gem"}};
        change(goal);
      }));
    game.Data().Goals_2_4->SetDocuments(goals);
  }
  // A set that starts over each day at 11:00 UTC. Its copies share one place, so two usable ones
  // clash unless a test moves one of them.
  static RDGoalSet Daily(const std::string& reference) {
    return Named<RDGoalSet>(reference, [](auto& set) {
      set.goalSetItem = "place";
      set.startTimestamp = Time("2026-05-01T00:00:00Z");
      set.endTimestamp = Time("2027-05-01T00:00:00Z");
      set.cycleSchedule.startDay = GoalSetCycleStartDay::Any;
      set.goals = {"coins_100", "coins_200"};
    });
  }
  // Loads the sets, then forgets the transactions and requests so far, so that a test sees just
  // what follows. Called again with the same sets it acts as a restart, over which saved progress
  // has to last.
  void Use(std::vector<RDGoalSet> sets) {
    game.Data().GoalSets_2_4->SetDocuments(std::move(sets));
    goals.OnDataUpdated();
    game->transactions.clear();
    game->requests.clear();
  }
  // The coins are the second argument of the signal. After the step, the posts wait in
  // game->requests until Posts answers them.
  void Win(int coins) {
    game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", coins, 0, 0, 0, 0, 0));
    game.Step();
  }
  // What was posted: the board, its length in seconds, and how much.
  std::vector<std::string> Posts() {
    std::vector<std::string> posts;
    // The list is taken away before anything is answered, because an answer may make the game send
    // more. Such requests land in a fresh list instead of the one being walked.
    for (auto& request : std::exchange(game->requests, {})) {
      const auto& board = request->m_parameters["leaderboards"][0];
      posts.push_back(fmt::format("{} {} +{}", board["name"].get<std::string>(),
                                  board["endTime"].get<int>() - board["startTime"].get<int>(),
                                  request->m_parameters["score"].get<int>()));
      request->OnComplete(WebResponse(true, "{}", "{}"), *request);
    }
    return posts;
  }
  // Asks for the progress, of which the service says so much.
  bool Sync(std::int64_t score) {
    std::optional<bool> answer;
    goals.QueryGoalData([&](bool success) { answer = success; });
    // If the callback came at once, no request was made for it, and there is nothing to reply to.
    if (answer) return *answer;
    // The reply has to name the board it speaks of, so it repeats the one from the latest request,
    // which must be the question about the score.
    const std::string board = engine::JsonText(game->requests.back()->m_parameters["leaderboards"][0]);
    game.Answer("/getscore", fmt::format(R"({{"entityResults": {{"player": [{{"leaderboard": {}, "selfEntity":
                                         {{"entityId": "player", "score": {}}}}}]}}}})",
                                         board, score));
    return answer.value();
  }
  // Gives one text a goal, such as "coins_100 60/100". A "!" marks a goal that is reached but not
  // redeemed, "done" one that is redeemed.
  std::vector<std::string> Goals() {
    std::vector<std::string> texts;
    for (auto* set : goals.GetActiveGoalSets())
      for (auto& text : Describe(set->GetAllSequentialGoals())) texts.push_back(text);
    return texts;
  }
  // Looks at the first active set alone, and needs one to be there.
  bool Redeem(const std::string& goal) { return goals.GetActiveGoalSets().front()->RedeemGoal(goal).has_value(); }

  // Has to stand before goals, which refers into it.
  RoundGame game;
  GoalsController& goals = *game->m_goals;
};

// The goals of a set come one after another: points go to coins_200 only once coins_100 has been
// redeemed, and the next day begins again with the first.
TEST_F(GoalSetsTest, LeadThroughADayAndBeginAnew) {
  Use({Daily("days")});
  Win(60);
  // Sent isn't arrived: the time stays 0 until Posts answers the request.
  EXPECT_EQ(goals.GetLastGoalProgressUpdateTime(), 0);
  // A board is named after the set, the goal, its position and the start of the cycle, so each day
  // counts on a board of its own. The 86400 seconds are that day.
  EXPECT_THAT(Posts(), ElementsAre("days_coins_100_0_1780311600 86400 +60"));
  EXPECT_EQ(goals.GetLastGoalProgressUpdateTime(), game->GetTime());
  EXPECT_THAT(Goals(), ElementsAre("coins_100 0/100", "coins_200 0/200")) << "the service counts";
  EXPECT_TRUE(Sync(60));
  EXPECT_THAT(Goals(), ElementsAre("coins_100 60/100", "coins_200 0/200"));
  EXPECT_FALSE(Redeem("coins_100"));
  // Without this jump Sync would get the kept answer of 60, and the 120 would never be asked for.
  game->m_time->Configure(0, 0, game->GetTime() + 200);  // what was answered is kept for two minutes
  EXPECT_TRUE(Sync(120));
  EXPECT_TRUE(goals.HasUnclaimedGoals());
  // 120 coins show as 100/100, since progress stops at the requirement.
  EXPECT_THAT(Describe(goals.GetCompleteUnredeemedGoals()), ElementsAre("coins_100 100/100!"));
  EXPECT_FALSE(Redeem("coins_200"));
  EXPECT_TRUE(Redeem("coins_100"));
  // Open goals come before redeemed ones here, whatever their order in the set.
  EXPECT_THAT(Describe(goals.GetActiveGoals()), ElementsAre("coins_200 0/200", "coins_100 100/100 done"));
  EXPECT_FALSE(goals.GetActiveGoal("coins_5"));
  EXPECT_THAT(game->transactions, ElementsAre("tokens +1 coins_100 goal"));
  EXPECT_FALSE(Redeem("coins_100"));
  Win(50);
  EXPECT_THAT(Posts(), ElementsAre("days_coins_200_1_1780311600 86400 +50"));

  Use({Daily("days")});
  EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100 done", "coins_200 0/200")) << "after a restart";
  // The place is given once a cycle, not once a load: it is still 1 after the restart and becomes
  // 2 on the next day.
  EXPECT_EQ(game.Owned("place"), 1);
  EXPECT_EQ(goals.GetLastAchievementCompleted(), "") << "that is for goals that stay done";
  // One second past the change. The new day began at 1780311600 + 86400 = 1780398000.
  game.SetTime("2026-06-02T11:00:01Z");
  Win(70);
  EXPECT_THAT(Posts(), ElementsAre("days_coins_100_0_1780398000 86400 +70"));
  EXPECT_THAT(Goals(), ElementsAre("coins_100 0/100", "coins_200 0/200"));
  EXPECT_EQ(game.Owned("place"), 2);
  // Redeems a goal under a clock far ahead and then turns the clock back. What was saved for the
  // later cycle must not pass as done today.
  game.SetTime("2027-04-30T12:00:00Z");
  Sync(100);
  EXPECT_TRUE(Redeem("coins_100"));
  game.SetTime("2026-06-02T12:00:00Z");
  Use({Daily("days")});
  EXPECT_THAT(Goals(), ElementsAre("coins_100 0/100", "coins_200 0/200")) << "the clock was a year ahead";
}

// A set for all time doesn't start over with the day. One looping iteration adds a second pass, so
// its single goal is listed twice.
TEST_F(GoalSetsTest, EndAfterTheLastGoal) {
  auto set = Daily("ever");
  set.scheduleType = GoalSetScheduleType::AllTime;
  set.goals = {"coins_100"};
  set.loopingIterations = 1;
  set.requirementsScaleSet = "passes";
  game.Data().ScaleSets_2_1->SetDocuments({Named<RDScaleSet>("passes", [](auto& scales) {
    // An entry holds the lowest pass, the highest pass and the factor: pass 0 asks for 100 x 1 =
    // 100 coins, pass 1 for 100 x 1.5 = 150.
    scales.scaleSetEntries = {{0, 0, 1}, {1, 1, 1.5f}};
  })});
  Use({set});
  EXPECT_THAT(Goals(), ElementsAre("coins_100 0/100", "coins_100 0/150"));
  // Redeeming the goal opens the second pass, where it has the same name, so the same two lines
  // serve both passes.
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(Sync(150));
    EXPECT_TRUE(Redeem("coins_100"));
  }
  EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100 done", "coins_100 150/150 done"));
  EXPECT_EQ(goals.GetLastAchievementCompleted(), "Win 100");
  EXPECT_EQ(goals.GetActiveAllTimeGoals().size(), 2u);
  game->requests.clear();
  // With no goal left, a win isn't posted, and the question is answered at once without a request.
  Win(1000);
  EXPECT_TRUE(Sync(1000));
  EXPECT_THAT(game->requests, IsEmpty());
  EXPECT_FALSE(Redeem("coins_100"));
}

TEST_F(GoalSetsTest, SayWhyTheyCannotBeUsed) {
  auto without = [](const char* reference, auto change) {
    auto set = Daily(reference);
    change(set);
    return set;
  };
  CapturedLog log;
  // Though b, c and d share a place, no clash is reported: sets that fail their own check don't
  // count when places are compared.
  Use({without("a", [](auto& set) { set.goalSetItem = "nowhere"; }), without("b", [](auto& set) { set.goals = {}; }),
       without("c", [](auto& set) { set.goals = {"coins_5"}; }), Daily("d")});
  EXPECT_THAT(log.Take(),
              ElementsAre("error: GoalSet a cannot be used, because linked GoalSetItem nowhere is not valid!",
                          "error: GoalSet b cannot be used, because it has no goals data.",
                          "error: GoalSet c cannot be used, because it has goals whose data does not exist."));
  EXPECT_EQ(goals.GetActiveGoalSets().size(), 1u);
  // A shared place is worse than a broken set: it disables every set, even the one at other_place
  // that has no part in the clash.
  Use({without("other", [](auto& set) { set.goalSetItem = "other_place"; }), Daily("d"), Daily("e")});
  EXPECT_THAT(log.Take(),
              ElementsAre("error: All Goals Disabled!\nGoalSetItem place duplicated between two GoalSets, e and d"));
  EXPECT_THAT(goals.GetActiveGoalSets(), IsEmpty());
}

// Until a server has told the time, the device's clock counts.
TEST_F(GoalSetsTest, StayWhenOnlyTheDeviceSaysThatTheDayIsOver) {
  Use({Daily("days")});
  Sync(100);
  Redeem("coins_100");
  // Takes away the time that was set, so the reload below goes by the device's clock. Whatever day
  // that shows, the redeemed goal must not be wiped.
  game->m_time->Configure(0, 0, 0);
  Use({Daily("days")});
  // The set time is back, an hour later on the same day, and the goal has to be still done.
  game.SetTime("2026-06-01T13:00:00Z");
  Use({Daily("days")});
  EXPECT_THAT(Goals(), ElementsAre("coins_100 100/100 done", "coins_200 0/200"));
}

// A set of the type Event doesn't run by its own dates but in the time slots of the event that is
// connected to it.
class OlderGoalEventsTest : public GoalSetsTest {
 protected:
  OlderGoalEventsTest() {
    auto set = Daily("trail_goals");
    set.scheduleType = GoalSetScheduleType::Event;
    game.Data().Schedules_2_1->SetDocuments({Named<RDEventSchedule>("summer", [](auto& schedule) {
      // The first slot lasts 71 hours, which is 255600 seconds, and the second 24 hours. Only
      // whole days scale, so the first slot doubles requirements and rewards and the second leaves
      // them as they are.
      schedule.timeSlots = {{Time("2026-06-01T00:00:00Z"), Time("2026-06-03T23:00:00Z")},
                            {Time("2026-07-01T00:00:00Z"), Time("2026-07-02T00:00:00Z")}};
    })});
    game->m_schedules->OnDataUpdated();
    game.Data().GoalEvents_2_1->SetDocuments({Named<RDGoalEvent>("trail", [](auto& event) {
      event.eventSchedule = "summer";
      event.connectedGoalSets = {"trail_goals"};
      event.displayName = "Trail";
      event.scaleByDuration = true;
    })});
    Use({set});
  }
};

TEST_F(OlderGoalEventsTest, LeadThroughTheirGoals) {
  EXPECT_THAT(Goals(), IsEmpty()) << "an event gives the time";
  Win(250);  // before anybody has looked at the event
  EXPECT_THAT(Posts(), ElementsAre(HasSubstr("trail_goals_coins_100_0_1780272000 255600 +250")));
  std::vector<std::string> notices;
  while (const auto notice = game->m_toasterManager->GetLatestNotification()) notices.push_back(notice->m_title);
  EXPECT_THAT(notices, Contains("Goal Event - Trail"));
  const auto event = game->m_goalEvents->Get("trail");
  EXPECT_EQ(event->GetTotalGoals(), 2);
  EXPECT_EQ(event->GetCurrentGoal()->m_requiredProgress, 200) << "for two whole days";
  EXPECT_EQ(event->GetNotificationCount(), 0);
  // One goal is ready, however large the score. The second score is above 2,147,483,647, the limit
  // of a 32-bit int, hence the wider type.
  for (const std::int64_t score : {std::int64_t(250), std::int64_t(3'000'000'000)}) {
    Sync(score);
    EXPECT_EQ(event->GetNotificationCount(), 1) << score;
  }
  EXPECT_TRUE(event->RedeemCurrentGoal());
  EXPECT_THAT(game->transactions, Contains("tokens +2 coins_100 goal"));
  // The current goal is the second one by now, and it isn't reached.
  EXPECT_FALSE(event->RedeemCurrentGoal());
  EXPECT_EQ(event->GetCompletedGoals(), 1);
  Sync(100);
  // The mean of both goals: the first is done and counts 1, the second has 100 of 200 x 2 = 400
  // and counts 0.25, so (1 + 0.25) / 2 = 0.625.
  EXPECT_FLOAT_EQ(event->GetTotalProgressPercentage(), 0.625f);

  // Between its two slots the event has no goals at all.
  game.SetTime("2026-06-15T00:00:00Z");
  EXPECT_EQ(event->GetTotalGoals(), 0);
  game.SetTime("2026-07-01T12:00:00Z");
  EXPECT_EQ(event->GetCompletedGoals(), 0) << "it runs again";
  EXPECT_EQ(event->GetCurrentGoal()->m_requiredProgress, 100);
}

// This game's own goals are of another kind.
TEST(OlderGoals, CostNothingAsShipped) {
  RoundGame game;
  // Counted after the game has started, so that the start itself doesn't show up as a change.
  const int changes = game->m_inventory->CountChanges();
  game->m_goals->OnDataUpdated();
  game->m_goals->QueryGoalData([](bool success) { EXPECT_TRUE(success); });
  game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal("cove", 100, 0, 0, 0, 0, 0));
  EXPECT_EQ(game->m_inventory->CountChanges(), changes);
  // Other requests may go out; one with "score" in its address would mean that goals are at work.
  for (auto& request : game->requests) EXPECT_THAT(request->endpointUrl, testing::Not(HasSubstr("score")));
}

}  // namespace
