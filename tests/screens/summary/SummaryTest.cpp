#include <gmock/gmock.h>

#include "bingo/round/Autoplay.h"
#include "economy/signals/GameFinishedSignal.h"
#include "kit/CapturedLog.h"
#include "kit/Named.h"
#include "refdata/records/GoalRecords.h"
#include "refdata/records/SettingRecords.h"
#include "screens/popups/LevelUpPopup.h"
#include "screens/summary/SummaryScreen.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/TextHelper.h"

using testing::ElementsAre;

namespace {

struct RoundEnds : engine::Living, ISignalsAndStorageListener {
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override {
    if (auto* end = dynamic_cast<const GameFinishedSignal*>(&signal)) {
      stages.push_back(end->m_stageCompleted);
      amounts.insert(amounts.end(), {end->m_coinsEarned, end->m_commonMasteryEarned, end->m_uncommonMasteryEarned});
    }
    return {};
  }
  std::vector<std::string> stages;
  std::vector<int> amounts;
};

// A bet of 600 on each of two cards pays 1,200 for one bingo.
class SummaryTest : public testing::Test {
 protected:
  static bool HasPopup() { return PopupView::GetFrontMostPopup() != nullptr; }
  int Coins() { return int(screen.Find("TopBar/Coins/Amount")->Get<NumberSpinner>()->GetValue()); }

  SummaryScreen screen;
  LMGameSummaryData& round = *screen.round;
};

}  // namespace

TEST_F(SummaryTest, CountsUpWhatTheRoundBrought) {
  RoundEnds ends;
  screen->m_signalsAndStorageController->RegisterListener(&ends);
  screen.Own("coins", 5000);
  round.UpdateTotalBingos(0, 1);
  round.UpdateTotalBingos(1, 2);
  round.m_JackpotTileCount = 1;
  round.m_JackpotTotalCoins = 900;
  round.AddCardCellRewards(0, {screen.Tile("xp", 7), screen.Tile("coins", 50), screen.Tile("tokens", 3)});
  const int bingos = round.GetTotalBingoPayout(), total = bingos + 900 + 50;
  auto bonus = std::make_shared<BonusRoundSummaryData>(*LumoraGame::Get());
  bonus->AddReward("coins", 1000);
  screen->m_lastBonusRoundSummary = bonus;
  screen.Show();
  EXPECT_THAT(ends.stages, ElementsAre("castle_dream"));
  EXPECT_THAT(ends.amounts, ElementsAre(total, 0, 0)) << "the bonus game isn't part of it";
  EXPECT_EQ(Coins(), 5000) << "as before the payout";
  EXPECT_EQ(engine::DeviceSettings().GetText("last_sceneview"), "GameSetup");

  screen.Pass(0.4f);
  EXPECT_EQ(screen.Text("Tier1/Payout"), "0");
  EXPECT_EQ(screen.Text("Tier1/Times/Count"), "1");
  screen.Pass(3);
  EXPECT_EQ(screen.Text("Tier1/Payout"), TextHelper::AddThousandsSeperators(round.GetBingoTierPayout(0)));
  EXPECT_EQ(screen.Text("Jackpot/Amount"), "900");
  EXPECT_EQ(screen.Text("Xp/Amount"), "7");
  EXPECT_EQ(screen.Text("Extras/Coins/Amount"), "1,050");
  EXPECT_EQ(screen.Text("Sum/Amount"), TextHelper::AddThousandsSeperators(total + 1000));
  EXPECT_EQ(Coins(), 5000 + total) << "the bonus game is paid by its own screen";
  EXPECT_THAT(ends.stages, ElementsAre("castle_dream"));
  screen->m_signalsAndStorageController->UnregisterListener(&ends);
}

// The first stone has room for one of its two pieces.
TEST(SummaryScreenTest, OpensBoxesOneByOneOrAllAtOnce) {
  for (const bool skips : {false, true}) {
    SCOPED_TRACE(skips);
    SummaryScreen screen;
    auto& object = screen->m_gameLogicConfig->m_stage->m_stageMastery.m_masteryObjects.front();
    screen.Own(object.ItemReference, object.tier.totalPieces - 1);
    screen.round->AddCardCellRewards(0, {screen.Tile(object.ItemReference, 2), screen.Tile(screen.MasteryItem(1), 1)});
    screen.Show();
    EXPECT_EQ(screen.Text("Box/Left/Label"), "3");
    EXPECT_EQ(screen.Text("Stones/Common/Progress"), "19/20");
    if (skips) {
      screen.Pass(0.5f);
      screen.Tap("Skip");
    } else {
      screen.Pass(2.3f);
      EXPECT_EQ(screen.Text("Box/Left/Label"), "3");
      screen.Pass(0.4f);
      EXPECT_EQ(screen.Text("Box/Left/Label"), "2");
      screen.Pass(4.5f);
    }
    EXPECT_FALSE(screen.Find("Box/Left")) << "no pieces are no news";
    EXPECT_EQ(screen.Text("Stones/Common/Earned"), "x2");
    EXPECT_EQ(screen.Text("Stones/Common/Progress"), "20/20");
    EXPECT_EQ(screen.Text("Stones/Uncommon/Progress"), "1/30");
    const int extra = screen.round->m_masteryProgressData.Find(object.ItemReference)->GetCoinPerExtraPiece();
    EXPECT_GT(extra, 0);
    screen.Pass(1);
    EXPECT_EQ(screen.Text("Sum/Amount"), std::to_string(extra));
  }
}

// Whoever skips, or goes to the goals just before they would come by themselves, sees them once.
TEST_F(SummaryTest, CelebratesANewLevelOnce) {
  screen.ReachLevel(3);
  round.AddCardCellRewards(0, {screen.Tile("xp", int(ExpUtils::TotalExpForLevel(4) - ExpUtils::TotalExpForLevel(3)))});
  screen.Show();
  EXPECT_FALSE(screen.Find("TopBar/Menu")->Get<LMButton>()->IsInteractable());
  screen.Pass(2.5f);
  EXPECT_FALSE(HasPopup());
  screen.View().SkipAnimation();
  screen.Pass(1);
  auto* popup = dynamic_cast<LevelUpPopup*>(PopupView::GetFrontMostPopup());
  ASSERT_TRUE(popup);
  EXPECT_EQ(popup->GetObject().FindChild("Level")->Get<LMText>()->GetText(), "4");
  auto* rewards = popup->GetObject().FindChild("Rewards");
  EXPECT_GT(rewards->GetChildCount(), int(round.m_levelUpRewards->Rewards.size()));
  for (int i = 0; i < rewards->GetChildCount(); ++i) {
    const auto& reward = *rewards->GetChild(i);
    const auto* icon = reward.FindChild("Icon")->Get<engine::Image>();
    if (reward.IsActive()) EXPECT_TRUE(icon->GetSprite() && icon->GetColor().a == 1) << "coins, gems and a dauber";
  }
  rewards->FindChild("MaxBet")->SetActive(true);
  screen.Pass(0.1f);
  const float half = rewards->GetRect()->GetWidth() / 2;
  for (int i = 0; i < rewards->GetChildCount(); ++i) {
    auto& tile = *rewards->GetChild(i);
    if (tile.IsActive())
      EXPECT_LE(std::abs(tile.GetLocalPosition().x) + tile.GetRect()->GetWidth() / 2, half + 0.1f) << "off the panel";
  }
  EXPECT_TRUE(screen.Find("TopBar/Menu")->Get<LMButton>()->IsInteractable());
  for (int i = 0; i < 5 && HasPopup(); ++i) {
    PopupView::GetFrontMostPopup()->ClosePopup();
    screen.Pass(1);
  }
  screen.Pass(5);
  EXPECT_FALSE(HasPopup());
}

TEST(SummaryScreenTest, WhoIsInAHurryHearsOfHisNewLevelBeforeHeGoesOn) {
  struct Case {
    bool isCounted;  // the windows come by themselves 2 s later
    float after;
    const char* tap;
    const char* scene;
  };
  for (auto [isCounted, after, tap, scene] : {Case{false, 0.1f, "", "GameSetup"},
                                              {false, 0.6f, "", "GameSetup"},
                                              {false, 0.6f, "Ways/Replay", "Game"},
                                              {true, 1.5f, "Ways/Replay", "Game"},
                                              {true, 1.5f, "Ways/Bet", "GameSetup"}}) {
    SCOPED_TRACE(std::string(tap) + " after " + std::to_string(after));
    SummaryScreen screen;
    screen.WinALevel(4);
    screen.Show();
    while (isCounted && screen.Find("Skip")) screen.Pass(0.1f);
    screen.Pass(after);
    *tap ? screen.Tap(tap) : engine::Input::Get().KeyDown(engine::Key::Back);
    screen.Pass(2);
    EXPECT_EQ(screen.Scene(), "GameSummary");
    EXPECT_EQ(screen.CloseNews(), "4");
    screen.Pass(2);
    EXPECT_EQ(screen.Scene(), scene);
    EXPECT_EQ(screen.CloseNews(), "");
  }
}

TEST(SummaryScreenTest, AutoplayWaitsForNobodyAndKeepsTheNews) {
  for (const bool isThere : {false, true}) {
    SCOPED_TRACE(isThere);
    SummaryScreen screen;
    screen->m_gameLogicConfig->m_bEnableAutoDaub = true;
    Autoplay::Set(true);
    screen.WinALevel(4);
    screen.Show();
    screen.Pass(10);
    auto* news = dynamic_cast<LevelUpPopup*>(PopupView::GetFrontMostPopup());
    ASSERT_TRUE(news);
    if (isThere) news->ClosePopup();
    screen.Pass(15);
    EXPECT_EQ(screen.Scene(), isThere ? "GameSummary" : "Game") << "whoever closes a window also reads the next one";
    if (isThere) continue;
    screen.Open("Lobby");
    EXPECT_EQ(screen.CloseNews(), "4");
    screen.Open("Lobby");
    EXPECT_EQ(screen.CloseNews(), "");
  }
}

TEST(SummaryScreenTest, LeadsOn) {
  struct Case {
    const char* tap;
    const char* scene;
  };
  for (auto [tap, scene] : {Case{"Ways/Replay", "Game"}, {"Ways/Bet", "GameSetup"}, {"Mastery", "StageMastery"}}) {
    SCOPED_TRACE(tap);
    SummaryScreen screen;
    const std::string played = screen->m_gameLogicConfig->m_roundIdentifier;
    screen.Show();
    screen.Pass(0.6f);
    screen.Tap("Skip");
    screen.Tap(tap);
    screen.Pass(2);
    EXPECT_EQ(screen.Scene(), scene);
    EXPECT_EQ(screen->m_gameLogicConfig->m_roundIdentifier != played, scene == std::string("Game"));
  }
}

TEST_F(SummaryTest, HasTheSettingsInItsMenu) {
  screen.Show();
  screen.Pass(0.6f);
  screen.Tap("Skip");
  screen.Tap("TopBar/Menu");
  screen.Pass(1);
  screen.Tap("Entries/Settings");
  screen.Pass(1);
  EXPECT_TRUE(screen.Find("TopBar/Back"));
  screen.Tap("TopBar/Back");
  screen.Pass(1);
  EXPECT_EQ(screen.Scene(), "GameSummary");
}

TEST_F(SummaryTest, OnlyTheFirstWayIsTaken) {
  screen.Show();
  screen.Pass(0.6f);
  auto& controller = *screen.Find("Scene")->Get<GameSummaryViewController>();
  controller.OnMenuBackToLobby();
  controller.ReplayGame();
  controller.GoToSetup();
  screen.Pass(2);
  EXPECT_EQ(screen.Scene(), "Lobby");
}

TEST_F(SummaryTest, StaysWhereNoScreenFollows) {
  screen.Show();
  screen.Pass(0.6f);
  auto& controller = *screen.Find("Scene")->Get<GameSummaryViewController>();
  controller.LeaveFor(Scenes(99));
  screen.Pass(2);
  EXPECT_TRUE(screen.Find("Ways/Bet"));
  controller.GoToSetup();
  screen.Pass(2);
  EXPECT_EQ(screen.Scene(), "GameSetup");
}

TEST(SummaryScreenTest, AStageThatItsEventHasClosedCantBePlayedAgain) {
  for (auto [stage, leadsTo] : {std::pair("aurora_bay", "GameSummary"), {"castle_dream", "Game"}}) {
    SCOPED_TRACE(stage);
    SummaryScreen screen(0, stage);
    RDStageEvent event;
    event.reference = "over";
    event.stageReference = stage;
    screen.Data().StageEvents_2_1->SetDocuments({event});
    screen->m_StageEvents->OnDataUpdated();
    screen.Show();
    screen.Pass(2);
    EXPECT_EQ(screen.Find("Ways/Replay")->Get<LMButton>()->IsInteractable(), leadsTo == std::string("Game"));
    screen.Tap("Ways/Replay");
    screen.Pass(2);
    EXPECT_EQ(screen.Scene(), leadsTo);
  }
}

TEST(SummaryScreenTest, AShortPressStaysShortWhenItsStageRestsMeanwhile) {
  SummaryScreen screen(0, "aurora_bay");
  screen->m_gameLogicConfig->m_bEnableAutoDaub = true;
  screen.ReachLevel(3);
  screen.Show();
  screen.Pass(1);
  screen.View().OnPointerDown();
  screen.GoOffline();
  screen.Pass(1.5f);
  screen.View().OnPointerUp();
  screen.SetOnline(true);
  screen.Pass(5);
  EXPECT_EQ(screen.Scene(), "GameSummary");
  EXPECT_EQ(engine::DeviceSettings().GetInt("playerPrefs_autoplay"), 0);
}

TEST(SummaryScreenTest, ASeasonsStageCanBePlayedAgainOnceTheServicesAreBack) {
  SummaryScreen screen(0, "aurora_bay");
  screen.ReachLevel(3);
  screen.Show();
  screen.GoOffline();
  screen.Pass(2);
  EXPECT_FALSE(screen.Find("Ways/Replay")->Get<LMButton>()->IsInteractable());
  screen.Tap("Ways/Replay");
  screen.Pass(1);
  auto* reason = screen.Find("Summary")->GetParent()->GetInChildren<NetworkErrorPopup>();
  ASSERT_TRUE(reason) << "a grey button that says nothing";
  reason->ClosePopup();
  screen.Pass(1);
  screen.SetOnline(true);
  screen.Pass(2);
  screen.Tap("Ways/Replay");
  screen.Pass(2);
  EXPECT_EQ(screen.Scene(), "Game");
}

TEST_F(SummaryTest, WithoutCoinsThePlayerMayBuySomeOrLowerHisBet) {
  screen.Own("coins", 1300);
  screen->m_gameLogicConfig->m_currentBetPerCard = 6000;
  screen.Show();
  screen.Pass(0.6f);
  screen.Tap("Ways/Replay");
  screen.Pass(2);
  EXPECT_EQ(screen.Text("Store/Title/Label"), "Buy Coins To Play");
  screen.Tap("TopBar/Back");
  screen.Pass(1);
  EXPECT_EQ(screen.Scene(), "GameSummary");
  screen.Own("coins", 10);
  screen.Tap("Ways/Replay");
  screen.Pass(2);
  EXPECT_FALSE(screen.Find("Store/Adjust")) << "no bet is that low";
  screen.Tap("TopBar/Back");
  screen.Pass(1);
  screen.Own("coins", 1300);
  screen.Tap("Ways/Replay");
  screen.Pass(2);
  screen.Tap("Store/Adjust");
  screen.Pass(2);
  EXPECT_EQ(screen.Scene(), "GameSetup");
}

// Only rounds that daub by themselves can also start by themselves.
TEST(SummaryScreenTest, ALongPressLetsTheButtonPressItself) {
  for (const bool autoDaub : {false, true}) {
    SCOPED_TRACE(autoDaub);
    SummaryScreen screen;
    screen->m_gameLogicConfig->m_bEnableAutoDaub = autoDaub;
    screen.Show();
    screen.Pass(0.6f);
    screen.View().OnPointerDown();
    screen.Pass(3);
    EXPECT_EQ(engine::DeviceSettings().GetInt("playerPrefs_autoplay"), autoDaub);
    screen.View().OnPointerUp();
    screen.Pass(2);
    EXPECT_EQ(screen.Scene(), "Game");
  }
}

TEST(SummaryScreenTest, CountsDownAndCanBeStopped) {
  for (const bool stops : {false, true}) {
    SCOPED_TRACE(stops);
    SummaryScreen screen;
    screen->m_gameLogicConfig->m_bEnableAutoDaub = true;
    Autoplay::Set(true);
    screen.Show();
    screen.Pass(0.5f);
    EXPECT_EQ(screen.Text("Replay/Label"), "Stop (20)");
    screen.Pass(10);
    EXPECT_EQ(screen.Text("Replay/Label"), "Stop (10)");
    if (stops) screen.Tap("Ways/Replay");
    screen.Pass(13);
    EXPECT_EQ(screen.Scene(), stops ? "GameSummary" : "Game");
    if (stops) EXPECT_EQ(screen.Text("Replay/Label"), "Replay");
  }
}

TEST_F(SummaryTest, PlaysNoRoundByItselfInWhichThePlayerMustDaub) {
  Autoplay::Set(true);
  screen.Show();
  screen.Pass(25);
  EXPECT_EQ(screen.Scene(), "GameSummary");
  EXPECT_EQ(screen.Text("Replay/Label"), "Replay");
  screen.Tap("Ways/Replay");
  screen.Pass(2);
  EXPECT_EQ(screen.Scene(), "Game");
  EXPECT_EQ(engine::DeviceSettings().GetInt("playerPrefs_autoplay"), 1) << "for the rounds that daub by themselves";
}

TEST_F(SummaryTest, AutoplayTakesNobodyOutOfTheSettings) {
  screen->m_gameLogicConfig->m_bEnableAutoDaub = true;
  Autoplay::Set(true);
  screen.Show();
  screen.Pass(0.6f);
  screen.Tap("Skip");
  screen.Pass(19.6f);
  screen.Tap("TopBar/Menu");  // in the second between the countdown and the next round
  screen.Pass(30);
  screen.Tap("Entries/Settings");
  screen.Pass(30);
  EXPECT_EQ(screen.Scene(), "GameSummary");
  screen.Tap("TopBar/Back");
  screen.Pass(3);
  EXPECT_EQ(screen.Scene(), "Game");
}

TEST_F(SummaryTest, TellsOfCompletedGoalsWhereThatIsOn) {
  screen.Show();
  screen.Pass(0.5f);
  screen.View().SetupGoalsToaster({"Win 3 Bingos"});
  EXPECT_EQ(screen.Text("Toaster/Goals/Label"), "Win 3 Bingos");
  screen.View().SetupGoalsToaster({"Win 3 Bingos", "Daub 50 Numbers"});
  EXPECT_EQ(screen.Text("Toaster/Goals/Label"), "2 Goals");
  screen.Tap("Toaster/Overlay");
  EXPECT_FALSE(screen.Find("Toaster/Overlay"));

  screen.Data().Features_2_1->SetDocuments({});
  screen->m_features->OnDataUpdated();
  screen.View().SetupGoalsToaster({"Win 3 Bingos"});
  EXPECT_FALSE(screen.Find("Toaster/Overlay"));
}

TEST_F(SummaryTest, TheRibbonOpensThePageOfItsGoal) {
  screen.ReachLevel(9);
  screen.SetTime("2026-06-15T08:00:00Z");
  screen.Data().GoalPools_2_4->SetDocuments({Named<RDGoalPool>("daily_goal_pool",
                                                               [](auto& pool) {
                                                                 pool.goalsInPool = {"stepping_stones"};
                                                                 pool.numberOfGoalsToPull = 1;
                                                               }),
                                             Named<RDGoalPool>("weekly_level_pool", [](auto& pool) {
                                               pool.goalsInPool = {"week_of_levels"};
                                               pool.numberOfGoalsToPull = 1;
                                             })});
  screen->m_signalsAndStorageController->BroadcastSignal(LevelUpSignal(14, 9));
  screen.Show();
  screen.Pass(1);
  ASSERT_EQ(screen.Text("Toaster/Goals/Label"), "2 Goals") << "the only one of the week, and the reward for all";
  screen.Tap("Toaster/Goals");
  screen.Pass(2);
  ASSERT_EQ(screen.Scene(), "Goals");
  EXPECT_TRUE(screen.Find("DailyTab"));
  EXPECT_FALSE(screen.Find("Daily"));
  EXPECT_TRUE(screen.Find("Weekly"));
}

TEST_F(SummaryTest, LeavesNothingBehind) {
  round.UpdateTotalBingos(0, 1);
  engine::DeviceSettings().SetInt("castle_dream_help", 1);
  CapturedLog log;
  screen.Show();
  screen.Pass(0.3f);  // before the sound of rolling numbers begins
  screen.Tap("Ways/Bet");
  screen.Pass(12);
  EXPECT_EQ(screen.Scene(), "GameSetup");
  EXPECT_FALSE(HasPopup());
  for (auto& line : log.Take()) EXPECT_FALSE(line.starts_with("error")) << line;
}
