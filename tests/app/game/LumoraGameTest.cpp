// The game object of this game over its shipped tables: what it makes, and what follows a load, a pause and the end.
#include <gmock/gmock.h>

#include "core/CasualGameLoader.h"
#include "core/VexoSubroutineController.h"
#include "core/web/VexoWebController.h"
#include "engine/platform/Settings.h"
#include "kit/CapturedLog.h"
#include "kit/RoundGame.h"
#include "screens/lobby/EventNavigationController.h"
#include "store/catalogue/IAPSegments.h"

using testing::Contains;
using testing::IsEmpty;

namespace {

class LumoraGameTest : public testing::Test {
 protected:
  // Empties the notes first, so that the result holds the transactions of this load only.
  std::vector<std::string> LoadAgain() {
    game->transactions.clear();
    game->OnLoadComplete(true);
    return game->transactions;
  }
  // Asking changes the state: the check uses up the mark of a good end, so a second call without a
  // Quit between them reports a crash.
  bool ReportsCrash() {
    log.Take();
    game->CheckAndLogCrashRecovery();
    return testing::Value(log.Take(), Contains("warning: Crash Recovery logged"));
  }

  CapturedLog log;
  RoundGame game;
};

}  // namespace

TEST_F(LumoraGameTest, MakesTheServicesOfAnyGameBeforeItsOwn) {
  auto& services = game->GetControllers();
  auto place = [&](VexoController* service) {
    // A service that isn't in the list gets the size of the list as its place, which the check of
    // m_iapSegments relies on.
    return std::find(services.begin(), services.end(), service) - services.begin();
  };
  EXPECT_EQ(place(game->m_vexoSubroutineController), 0);
  // The level gates are the last service of any game, and the user follows directly as the first
  // of this one's own.
  EXPECT_EQ(place(game->m_levelGates) + 1, place(game->m_user));
  EXPECT_EQ(place(game->m_iapSegments), long(services.size())) << "it reads its table whenever it is asked";
  EXPECT_EQ(game->m_casualContentLoader->TotalSteps, int(services.size()));
  EXPECT_EQ(game->m_casualContentLoader->LoadSequenceFailures, 0);
}

TEST_F(LumoraGameTest, DividesOldExperienceByTenOnce) {
  struct Case {
    int before, after;
  };
  // Halves go to the even neighbour: 123.5 becomes 124, but 122.5 becomes 122.
  for (auto [before, after] : {Case{1235, 124}, {1225, 122}, {0, 0}}) {
    // Version 0 marks the amount as old. The load has to raise it, or the second load would divide
    // again and note a transaction.
    game->m_inventory->GetItem("xp")->SetItemTrait("xp_version", 0);
    game.Own("xp", before);
    LoadAgain();
    EXPECT_EQ(game.Owned("xp"), after);
    EXPECT_THAT(LoadAgain(), IsEmpty());
  }
}

TEST_F(LumoraGameTest, GivesNothingToStartWithUntilTheServiceSaysWhoIsNew) {
  game->UpdateRemoteData();
  // Gives the load up to 100 frames of 0.1 seconds, ten in all, and goes on as soon as it is
  // ready.
  for (int frame = 0; frame < 100 && game->m_eLoadState != ELoadingState::Ready; ++frame) game.world.Step(0.1f);
  EXPECT_FALSE(game->m_inventory->HasItem("player_data"));
}

TEST_F(LumoraGameTest, WaitsLessOnceAServiceHasKeptSilent) {
  // A reference, so the checks below read the current value and not the one at the start.
  const int& patience = game->m_vexoWebController->Patience;
  game->m_environment = std::make_shared<CasualEnvironment>(CasualEnvironment{.clubsURL = "service"});
  // The refusal after 1 second leaves the patience at 5, while the one after 5 seconds comes too
  // late and lowers it to 1. The silent round has to be last, as each round expects to begin with
  // 5.
  for (int seconds : {1, 5}) {
    game->UpdateRemoteData();
    EXPECT_EQ(patience, 5);
    game.Step(1, seconds);
    game.Answer("/clubs", "", false);
    EXPECT_EQ(patience, seconds < 5 ? 5 : 1) << "a service that says no is there";
  }
}

TEST_F(LumoraGameTest, TellsOfARunThatDidNotEndWell) {
  EXPECT_FALSE(ReportsCrash()) << "the first run ever";
  // The mark is missing after a first run just as after a crash, so its absence alone doesn't make
  // a crash.
  EXPECT_FALSE(engine::DeviceSettings().Has("graceful_quit"));
  game.world.Quit();
  EXPECT_FALSE(ReportsCrash());
  EXPECT_TRUE(ReportsCrash()) << "nobody quit since";
  EXPECT_TRUE(ReportsCrash());
  game.world.Quit();
  EXPECT_FALSE(ReportsCrash());
}

TEST_F(LumoraGameTest, KeepsTheLastEventsForTheNextRun) {
  // A file that doesn't exist reads as empty, so the first check holds whether or not there is one
  // yet.
  auto kept = [] {
    return engine::ReadFile(engine::FolderPath(engine::Folder::Persistent) / "unsent_tallixs.bin").value_or("");
  };
  game->LumoraGame::LogEvent("lobby", "last_word", {});  // past the fake, which only notes it
  EXPECT_THAT(kept(), testing::Not(testing::HasSubstr("last_word")));
  // Until now the event was in memory only; quitting writes it to the file.
  game.world.Quit();
  EXPECT_THAT(kept(), testing::HasSubstr("last_word"));
}

TEST_F(LumoraGameTest, KnowsNoNameOfWhoIsNotConnected) {
  bool isIncomplete = false;
  // The callback runs before the call returns, so no frame has to pass before the check.
  game->GetFacebookUserName([&](bool missing, auto, auto) { isIncomplete = missing; });
  EXPECT_TRUE(isIncomplete);
}

TEST_F(LumoraGameTest, SaysWhatItDoesWhileItLoads) {
  EXPECT_EQ(game->GetLoadingString(), "Loading Assets");
  // The steps are registered but never run; their number alone changes the text.
  for (int step = 0; step < 7; ++step) game->m_casualNetworkLoader->RegisterLoadingEvent("step", [](auto) {});
  EXPECT_EQ(game->GetLoadingString(), "Polishing Power Ups");
  // The name of a scene is that of its enumerator without the "Scene" at the end.
  EXPECT_EQ(LumoraGame::GetSceneName(Scenes::StageMasteryScene), "StageMastery");
}
