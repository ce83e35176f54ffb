#include <gmock/gmock.h>

#include "economy/signals/GameFinishedSignal.h"
#include "events/goals/GoalPoolSets.h"
#include "kit/ScreenGame.h"
#include "screens/goals/LMGoalEntryView.h"

using testing::SizeIs;
using testing::StartsWith;

namespace {

class GoalsScreenTest : public testing::Test {
 protected:
  GoalsScreenTest() {
    game.SetTime("2026-06-01T08:00:00Z");
    game.ReachLevel(9);  // from here on, no goal is drawn that new levels complete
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
  EXPECT_THAT(Names(), SizeIs(4)) << "two goals, all of them, and a trail";
  game.Tap("TopBar/Back");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(GoalsScreenTest, BringsNewGoalsAtMidnight) {
  Win("castle_dream"), Win();
  game.SetTime("2026-06-01T23:59:00Z");
  Open();
  EXPECT_TRUE(IsCollectThere());
  game.SetTime("2026-06-02T00:00:01Z");
  game.Pass(2);
  EXPECT_FALSE(IsCollectThere());
  EXPECT_THAT(Names(), SizeIs(4));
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
