#include <gmock/gmock.h>

#include "competition/scoreboards/ScoreboardController.h"
#include "economy/signals/GameFinishedSignal.h"
#include "events/goals/GoalEvents.h"
#include "events/goals/GoalPoolSets.h"
#include "events/goalsets/GoalsController.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "kit/ScreenGame.h"
#include "screens/goals/LMGoalEntryView.h"
#include "screens/lobby/EventNavigationController.h"
#include "ui/popups/ToasterManager.h"

using testing::SizeIs;
using testing::StartsWith;

namespace {

class GoalsScreenTest : public testing::Test {
 protected:
  GoalsScreenTest() {
    game.SetTime("2026-06-08T08:00:00Z");
    game.ReachLevel(9);  // in the week before, since one goal of each week counts new levels
    game.SetTime("2026-06-15T08:00:00Z");
    game.Step(10);
    game.Choose("stage_1_ref");
  }
  // Enough for everything there is.
  void Win(const std::string& stage = "stage_1_ref") {
    game->m_signalsAndStorageController->BroadcastSignal(GameFinishedSignal(stage, 900'000, 90, 90, 90, 0, 0));
    game->m_signalsAndStorageController->BroadcastSignal(LevelUpSignal(9, 5));
  }
  void Open(const std::string& from = "Lobby") {
    engine::DeviceSettings().SetText("last_sceneview", from);
    game.Open("Goals");
  }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (auto& root : game.world.GetActiveScene().GetRoots())
      for (auto* entry : root->GetAllInChildren<LMGoalEntryView>())
        if (entry->GetObject().IsRunning())
          names.push_back(engine::FindInScope(entry->GetObject(), "Name")->Get<engine::Text>()->GetText());
    return names;
  }
  bool IsCollectThere() { return game.Find("Collect") != nullptr; }

  ScreenGame game;
};

}  // namespace

TEST_F(GoalsScreenTest, CollectsWhatIsFinishedOnce) {
  Open();
  EXPECT_THAT(Names(), SizeIs(4));
  EXPECT_EQ(Names().front(), "All Daily Goals");
  EXPECT_FALSE(IsCollectThere());

  Win("castle_dream"), Win();
  Open("GameSetup");
  for (int left = 4; left > 0; --left) {
    game->transactions.clear();
    ASSERT_THAT(Names(), SizeIs(left));
    game.Tap("Collect");
    game.Tap("Collect");
    game.Pass(1);
    EXPECT_THAT(game->transactions, SizeIs(1)) << "whatever is tapped";
    game.Tap("Ok");
    game.Pass(1);
  }
  EXPECT_EQ(game.Text("Done/Title"), "All done!");
  EXPECT_THAT(game.Text("Time/Left"), StartsWith("15H:59M"));

  game.Tap("WeeklyTab");
  game.Pass(1);
  EXPECT_THAT(Names(), SizeIs(5)) << "three goals, all of them, and a trail";
  game.Tap("TopBar/Back");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(GoalsScreenTest, ANoticeLeadsToItsGoalWhereverThatStands) {
  const auto trail = game->m_goalPoolSets->GetActive().back()->GetActiveGoals(true).front();
  game->m_signalsAndStorageController->BroadcastSignal(
      GameFinishedSignal("magma_peak", trail->m_requiredProgress, 0, 0, 0, 0, 0));
  game.Open("Lobby");
  game.Tap("Notice");
  game.Pass(2);
  ASSERT_EQ(game.Scene(), "Goals");
  ASSERT_THAT(Names(), SizeIs(5)) << "those of the week";
  game->transactions.clear();
  game.Tap("Collect");
  game.Pass(1);
  EXPECT_THAT(game->transactions, SizeIs(1)) << "the last row, which begins below the edge";
}

TEST_F(GoalsScreenTest, TheLobbyTellsNoMoreOfWhatWasSeenHere) {
  Win("castle_dream"), Win();
  ASSERT_TRUE(game->m_toasterManager->GetLatestNotification());
  Open();
  game.Tap("TopBar/Back");
  EXPECT_FALSE(game->m_toasterManager->GetLatestNotification());
}

TEST_F(GoalsScreenTest, StandsStillInTheLastSecondOfADay) {
  game.SetTime("2026-06-15T23:59:50Z");
  Open();
  const engine::Handle row(game.Find("Name"));
  const int midnight = engine::DateTime::Parse("2026-06-16T00:00:00Z").value().ToUnix();
  while (game->GetTime() < midnight) game.Pass(0.1f);
  game.Pass(0.3f);
  EXPECT_TRUE(row) << "a finger may lie on it";
  while (game->GetTime() == midnight) game.Pass(0.1f);
  game.Pass(0.1f);
  EXPECT_FALSE(row);
  EXPECT_THAT(game.Text("Time/Left"), StartsWith("23H:59M"));
}

TEST_F(GoalsScreenTest, APrizeWaitsForRoomInThePurse) {
  Win();
  Open();
  for (const int owned : {INT32_MAX, 0}) {
    for (auto* currency : {"coins", "tokens"}) game.Own(currency, owned);
    game->transactions.clear();
    game.Tap("Collect");
    game.Pass(1);
    EXPECT_THAT(game->transactions, SizeIs(owned == 0 ? 1 : 0));
    game.Tap("Ok");
    game.Pass(1);
  }
}

TEST_F(GoalsScreenTest, TellsHowFarAnEventHasCome) {
  std::vector<float> shares;
  game->m_goalEvents->OnProgress = [&](float before, float now) { shares = {before, now}; };
  game.Pass(0.1f);  // the event counts from the first frame on
  Win("castle_dream"), Win();
  Open();
  for (auto* tab : {"DailyTab", "WeeklyTab"}) {
    game.Tap(tab);
    game.Pass(1);
    while (IsCollectThere()) {
      game.Tap("Collect");
      game.Pass(1);
      game.Tap("Ok");
      game.Pass(1);
    }
  }
  ASSERT_THAT(shares, SizeIs(2));
  EXPECT_GT(shares[1], shares[0]);
}

TEST_F(GoalsScreenTest, CollectsTheGoalsOfAnOlderSet) {
  game.Data().GoalPoolSets_2_4->SetDocuments({});  // so that it stands in sight
  game.Data().GoalSetItems_2_1->SetDocuments({Named<RDGoalSetItem>("place")});
  game.Data().GoalSets_2_4->SetDocuments({Named<RDGoalSet>("older", [&](auto& set) {
    set.scheduleType = GoalSetScheduleType::Event;
    set.goalSetItem = "place";
    set.goals = {game.Data().Goals_2_4->GetDocuments().front()->reference};
  })});
  game.Data().GoalEvents_2_1->SetDocuments({Named<RDGoalEvent>("quest", [](auto& event) {
    event.eventSchedule = "weekly";
    event.connectedGoalSets = {"older"};
  })});
  game->m_scoreboards->LoadSaveData();
  game->m_goals->OnDataUpdated();
  game.Open("Lobby");
  game->m_eventNavigation->OpenEvent(game->m_goalEvents->Get("quest"), "Lobby");
  game.Pass(2);
  ASSERT_EQ(game.Scene(), "Goals");
  game.Tap("WeeklyTab");
  game.Pass(1);
  EXPECT_FALSE(IsCollectThere());
  const auto asked = std::ranges::find_if(game->requests,
                                          [](auto& request) { return request->m_parameters.contains("leaderboards"); });
  ASSERT_NE(asked, game->requests.end());
  game.Answer("/getscore", fmt::format(R"({{"entityResults": {{"player": [{{"leaderboard": {}, "selfEntity":
                                       {{"entityId": "player", "score": 1000000}}}}]}}}})",
                                       engine::JsonText((*asked)->m_parameters["leaderboards"][0])));
  game.Pass(1);
  game->transactions.clear();
  game.Tap("Collect");
  game.Pass(1);
  EXPECT_THAT(game->transactions, SizeIs(1));
  EXPECT_EQ(game->m_goalEvents->Get("quest")->GetCompletedGoals(), 1);
}

TEST_F(GoalsScreenTest, BringsNewGoalsAtMidnight) {
  Win("castle_dream"), Win();
  game.SetTime("2026-06-15T23:59:00Z");
  Open();
  EXPECT_TRUE(IsCollectThere());
  game.SetTime("2026-06-16T00:00:01Z");
  game.Pass(2);
  EXPECT_FALSE(IsCollectThere());
  EXPECT_THAT(Names(), SizeIs(4));
}

TEST_F(GoalsScreenTest, CollectsFromAnEventWhoseGoalsAreAllOpen) {
  auto set = *game.Data().GoalPoolSets_2_4->Get("treasure_trail_goals");
  set.isSequential = false;
  game.Data().GoalPoolSets_2_4->SetDocuments({set});
  game.Data().GoalPools_2_4->SetDocuments({Named<RDGoalPool>(set.goalPools.front(), [&](auto& pool) {
    pool.goalsInPool = game.Data().GoalPools_2_4->Get(set.goalPools.front())->goalsInPool;
    pool.numberOfGoalsToPull = 1;
  })});
  game.Pass(1);
  Win("castle_dream"), Win();
  Open();
  ASSERT_TRUE(IsCollectThere());
  game->transactions.clear();
  game.Tap("Collect");
  game.Pass(1);
  EXPECT_THAT(game->transactions, SizeIs(1));
}

TEST_F(GoalsScreenTest, CollectsFromAnEventOfSomeHours) {
  game.Data().Schedules_2_1->SetDocuments({Named<RDEventSchedule>("some_hours", [](auto& schedule) {
    schedule.timeSlots = {{engine::DateTime::Parse("2026-06-15T06:00:00Z").value(),
                           engine::DateTime::Parse("2026-06-15T12:00:00Z").value()}};
  })});
  game.Data().GoalEvents_2_1->SetDocuments({Named<RDGoalEvent>("short_trail", [](auto& event) {
    event.eventSchedule = "some_hours";
    event.connectedGoalPoolSet = "box_trail_goals";  // whose own event doesn't run this week
  })});
  game->m_schedules->OnDataUpdated();
  game->m_goalEvents->OnDataUpdated();
  game.Pass(1.1f);
  Win("castle_dream"), Win();
  Open();
  while (IsCollectThere()) {
    game.Tap("Collect");
    game.Pass(1);
    game.Tap("Ok");
    game.Pass(1);
  }
  EXPECT_GT(game->m_goalEvents->Get("short_trail")->GetCompletedGoals(), 0);
}

TEST_F(GoalsScreenTest, TakesAwayWhatWasCollectedElsewhere) {
  Win("castle_dream"), Win();
  Open();
  const auto goals = Names();
  game->m_inventory->GetItem("daily_goals")->SetItemTrait("redeemed_all_goals_reward", true);
  game->transactions.clear();
  CapturedLog log;
  game.Tap("Collect");
  game.Pass(0.5f);
  EXPECT_THAT(game->transactions, SizeIs(0));
  EXPECT_THAT(Names(), SizeIs(goals.size() - 1));
  for (auto& line : log.Take()) EXPECT_FALSE(line.starts_with("error")) << line;
}

TEST_F(GoalsScreenTest, PaysNothingOffline) {
  Win("castle_dream"), Win();
  Open();
  game->transactions.clear();
  game.GoOffline();
  game.Tap("Collect");
  game.Pass(0.5f);
  EXPECT_THAT(game->transactions, SizeIs(0));
  game.SetOnline(true);
}
