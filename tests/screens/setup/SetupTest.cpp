// The setup screen as a player uses it.
#include <gmock/gmock.h>

#include "engine/motion/Animator.h"
#include "engine/ui/Selectable.h"
#include "kit/ModifiedGame.h"
#include "kit/ScreenGame.h"
#include "screens/setup/BingoPatternsPopup.h"
#include "screens/setup/CardSelectView.h"
#include "screens/store/FullStorePopup.h"
#include "ui/popups/CarouselPopup.h"
#include "ui/popups/OkPopup.h"

using testing::ElementsAre;

namespace {

// Drives the setup screen through its buttons and reads back its labels, the view's choices, the
// coins and the active scene. The fixture puts the player on level 4; a test then prepares
// settings or game data, calls Open and taps. Two choices make the price: the bet tier sets the
// coins of a round, and the card option divides them among its cards. Both are kept in the device
// settings for each stage, so a saved choice has to be written before Open.
class SetupTest : public testing::Test {
 protected:
  SetupTest() { game.ReachLevel(4); }  // three bets are open on the first stage
  // Unless this is a first visit, the stage's help is marked as seen, or its carousel would open
  // over the screen the test wants to use.
  void Open(const std::string& stage = "stage_1_ref", bool isFirstVisit = false) {
    if (!isFirstVisit) engine::DeviceSettings().SetInt(stage + "_help", 1);
    game.Choose(stage);
    game.Open("GameSetup");
  }
  CardSelectView& View() { return *game.Find("Setup")->Get<CardSelectView>(); }
  bool IsOn(const std::string& button) { return game.Find(button)->Get<engine::Selectable>()->IsInteractable(); }
  bool IsLocked(const std::string& thing) { return game.Find(thing)->Get<engine::Animator>()->GetBool("IsVisible"); }
  // Looks only below the first root of the active scene and gives null when it finds no such
  // popup, so assert it before using it.
  template <class T>
  T* Popup() {
    return game.world.GetActiveScene().GetRoots().front()->GetInChildren<T>();
  }
  ScreenGame game;
};

}  // namespace

TEST_F(SetupTest, ShowsWhatTheFirstVisitOffers) {
  game.Own("max_bet_badge", 1);
  Open();
  EXPECT_EQ(game.Text("Bet/Coins/Amount"), "900");  // the third tier: 600 coins a round, 2 cards, three times
  EXPECT_EQ(game.Text("Play/Cost/Amount"), "1,800");
  EXPECT_EQ(game.Text("Play/Cost/Note"), "x2 Cards");
  EXPECT_EQ(game.Text("Bingo1/Amount"), "1,800");
  EXPECT_EQ(game.Text("Bingo3/Amount"), "13,500");
  // Without a saved choice the screen starts with tier 2, the highest one open on level 4, so the
  // bet can only go down.
  EXPECT_FALSE(IsOn("Plus"));
  EXPECT_TRUE(IsOn("Minus"));
  EXPECT_EQ(game.Owned("max_bet_badge"), 0);
  EXPECT_EQ(engine::DeviceSettings().GetText("last_sceneview"), "GameSetup");
}

TEST_F(SetupTest, OpensMegaBingoAndJackpotsWithTheBet) {
  Open();
  EXPECT_FALSE(IsLocked("Mega"));
  game.Tap("Minus");
  game.Pass(0.2f);
  EXPECT_FALSE(IsLocked("Mega"));
  EXPECT_EQ(View().GetBetTier(), 1);
  // The second step down reaches tier 0, the only one of the three that locks Mega: 600 coins over
  // 2 cards are 300 each.
  game.Tap("Minus");
  game.Pass(0.2f);
  EXPECT_TRUE(IsLocked("Mega"));
  EXPECT_FALSE(IsOn("Minus"));
  EXPECT_EQ(game.Text("Bet/Coins/Amount"), "300");
  game.Tap("Plus");
  game.Tap("Plus");
  game.Pass(0.2f);
  EXPECT_FALSE(IsLocked("Mega"));
}

TEST_F(SetupTest, SaysOnWhichLevelAJackpotOpens) {
  const auto read = [&] {
    std::vector<std::string> signs;
    for (auto* item : game.Find("Jackpots")->GetAllInChildren<CardSelectJackpotItem>())
      if (item->IsRunning()) {
        // Only a jackpot that is still locked has a level sign, so an open one is listed by its
        // bare name.
        auto* level = engine::FindInScope(item->GetObject(), "Value/Level");
        signs.push_back(item->GetName() + (level ? ": " + level->Get<engine::Text>()->GetText() : ""));
      }
    return signs;
  };
  Open("castle_dream");
  EXPECT_THAT(read(), ElementsAre("Grand: LEVEL 30", "Major: LEVEL 16", "Minor: LEVEL 10"));
  // Exactly the level on Major's sign, which is enough to open it.
  game.ReachLevel(16);
  Open("castle_dream");
  EXPECT_THAT(read(), ElementsAre("Grand: LEVEL 30", "Major", "Minor"));
}

TEST_F(SetupTest, ShowsJackpotsOrElseTheStagesHero) {
  for (auto& [stage, hasJackpots] : {std::pair("stage_1_ref", false), std::pair("castle_dream", true)}) {
    game.Choose(stage);
    game.GoOffline();
    game.Open("GameSetup");
    EXPECT_EQ(game.Find("Luck/Jackpots") != nullptr, hasJackpots) << stage;
    EXPECT_EQ(game.Find("Luck/Welcome") != nullptr, !hasJackpots) << stage;
  }
}

TEST_F(SetupTest, TakesAnotherNumberOfCardsAndKeepsTheTier) {
  Open();
  game.Tap("Many");
  EXPECT_EQ(View().GetCardIndex(), 2);
  EXPECT_EQ(View().GetBetTier(), 2);
  // A round still costs 1,800 coins, now shared by 15 cards.
  EXPECT_EQ(game.Text("Bet/Coins/Amount"), "120");
  EXPECT_EQ(game.Text("Play/Cost/Note"), "x15 Cards");
  auto& cards = *game.Find("Cards")->Get<NumCardsSelector>();
  cards.OnClick();
  EXPECT_EQ(View().GetCardIndex(), 0);

  auto& slider = *game.Find("Cards")->Get<engine::Slider>();
  // The cases fit the value times 2, rounded, with exact halves going to the even number: 0.25
  // gives 0.5 and index 0, 0.75 gives 1.5 and index 2. The last case also steps back down.
  for (auto [value, index] : {std::pair{0.25f, 0}, {0.26f, 1}, {0.75f, 2}, {0.7f, 1}}) {
    slider.SetValue(value);
    EXPECT_EQ(View().GetCardIndex(), index) << value;
  }
}

TEST_F(SetupTest, PlaysWhatWasChosenAndRemembersIt) {
  Open();
  // This is the card option with index 1: two cards again, but with auto daub.
  game.Tap("Auto");
  game.Tap("Minus");
  game.Tap("Play");
  game.Pass(1);
  auto& config = *game->m_gameLogicConfig;
  EXPECT_EQ(config.m_cardOptionIndex, 1);
  EXPECT_TRUE(config.m_bEnableAutoDaub);
  EXPECT_EQ(config.m_currentBetPerCard, 600);
  EXPECT_EQ(config.m_maxBingosPerCard, 4);
  EXPECT_FALSE(config.m_isMaximumBet);
  EXPECT_EQ(config.m_purchasedPowerups.size(), 3u);
  EXPECT_EQ(game.Scene(), "Game");
  game.Pass(1);
  EXPECT_EQ(game.Owned("coins"), 1'000'000 - 1200);

  Open();
  EXPECT_EQ(View().GetCardIndex(), 1);
  EXPECT_EQ(View().GetBetTier(), 1);
}

TEST_F(SetupTest, NeverTakesMoreThanItShows) {
  RDGameModifier modifier;
  modifier.reference = "high_stakes";
  modifier.AllStages = true;
  // Lifts the base of a round from 600 to 1200 coins, so tier 2 costs 3,600 instead of 1,800.
  modifier.minimumBetPerRound = {true, 1200};
  Modify(game, modifier, "2026-07-03T00:00:00Z", "2026-07-04T00:00:00Z");
  game.SetTime("2026-07-02T23:59:00Z");
  Open();
  EXPECT_EQ(game.Text("Play/Cost/Amount"), "1,800");
  // The modifier begins while the open screen still shows 1,800. The first tap on Play therefore
  // takes nothing but brings the new price and a message; only the next tap pays.
  game.SetTime("2026-07-03T00:01:00Z");
  game.Tap("Play");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
  EXPECT_EQ(game.Text("Play/Cost/Amount"), "3,600");
  ASSERT_TRUE(Popup<OkPopup>());
  Popup<OkPopup>()->OnOkButtonPressed();
  game.Pass(1);
  game.Tap("Play");
  game.Pass(2);
  EXPECT_EQ(game.Owned("coins"), 1'000'000 - 3600);
}

TEST_F(SetupTest, IgnoresChoicesThatTheStageNoLongerHas) {
  // Both numbers lie beyond what the stage offers. Each falls back to 0, also the bet, which would
  // start at tier 2 if nothing were saved.
  engine::DeviceSettings().SetInt("stage_1_ref_card_index", 7);
  engine::DeviceSettings().SetInt("stage_1_ref_last_bet_tier", 12);
  Open();
  EXPECT_EQ(View().GetCardIndex(), 0);
  EXPECT_EQ(View().GetBetTier(), 0);
}

TEST_F(SetupTest, StaysWhenTheCoinsDontReach) {
  game.Own("coins", 1799);
  Open();
  game.Tap("Play");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "GameSetup");
  ASSERT_TRUE(Popup<FullStorePopup>());
  EXPECT_EQ(engine::DeviceSettings().GetInt("stage_1_ref_last_bet_tier"), 2);
  game.Tap("TopBar/Back");
  game.Pass(1);
  game.Tap("Minus");
  game.Tap("Play");
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Game");
}

// A level below every tier of the stage, and a stage with a single one.
TEST_F(SetupTest, BearsStagesWithOneBetOrNone) {
  // The mode is changed in place behind its const pointer, so each change has to come before the
  // Open that shall show it.
  auto& mode = const_cast<RDMode&>(*game->m_stages->Get("stage_1_ref")->m_mode);
  mode.betMultipliers.resize(1);
  Open();
  EXPECT_FALSE(IsOn("Plus"));
  EXPECT_FALSE(IsOn("Minus"));
  EXPECT_TRUE(IsOn("Play"));
  game.Pass(2);
  // The only tier is the first and the last at once; the bar has to end full for it, not empty.
  EXPECT_GT(game.Find("Bet/Steps")->Get<engine::Slider>()->GetValue(), 0.9f);

  mode.betMultipliers[0].m_minLevel = 50;
  Open();
  EXPECT_FALSE(IsOn("Play"));
  EXPECT_EQ(game.Text("Bet/Coins/Amount"), "0");
}

TEST_F(SetupTest, LeavesByMenuKeyAndMastery) {
  Open();
  game.Tap("TopBar/Menu");
  game.Pass(1);
  game.Tap("Entries/Back");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "Lobby");

  Open();
  game.Tap("Patterns");
  game.Pass(1);
  ASSERT_TRUE(Popup<BingoPatternsPopup>());
  const auto patterns = Popup<BingoPatternsPopup>()->GetObject().GetAllInChildren<BingoPatternView>();
  EXPECT_EQ(std::ranges::count_if(patterns, &BingoPatternView::IsRunning), 4);
  // The back key goes to the scene's controller, which closes an open popup first and leaves the
  // scene only when there is none.
  game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
  game.Pass(1);
  EXPECT_FALSE(Popup<BingoPatternsPopup>());
  game.Tap("Mastery");
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "StageMastery");
  game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "GameSetup");
  game.Tap("TopBar/Menu");
  game.Pass(1);
  game.Tap("Entries/Settings");
  game.Pass(1);
  game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "GameSetup") << "only the settings were closed";
  game->m_sceneManager->m_ActiveSceneController->HandleBackButtonPress();
  game.Pass(2);
  EXPECT_EQ(game.Scene(), "Lobby");
}

TEST_F(SetupTest, HelpsOnceOnEachStageWithWhatIsNewThere) {
  for (auto [stage, pages] : {std::pair{"stage_1_ref", 3}, {"castle_dream", 2}, {"magma_peak", 1}}) {
    SCOPED_TRACE(stage);
    Open(stage, true);
    ASSERT_TRUE(Popup<CarouselPopup>());
    EXPECT_FALSE(game.Text("Caption").empty());
    // With three pages this goes on twice, to page 2; one more step wraps round to 0. A single
    // page just stays at 0.
    for (int page = 1; page < pages; ++page) Popup<CarouselPopup>()->GoToNext();
    EXPECT_EQ(Popup<CarouselPopup>()->GetPage(), pages - 1);
    Popup<CarouselPopup>()->GoToNext();
    EXPECT_EQ(Popup<CarouselPopup>()->GetPage(), 0);
    Popup<CarouselPopup>()->ClosePopup();
    game.Pass(1);
    // Called a first visit again so that Open leaves the help flag alone: the screen itself has to
    // have remembered it.
    Open(stage, true);
    EXPECT_FALSE(Popup<CarouselPopup>());
  }
  Open("coral_kingdom", true);
  EXPECT_FALSE(Popup<CarouselPopup>());
}

TEST_F(SetupTest, ClosesAStageWhoseEventIsOver) {
  RDStageEvent event;
  event.reference = "bay";
  event.stageReference = "aurora_bay";
  // The event was given no times and counts as over with its defaults. OnDataUpdated has to follow
  // for the game to take up the list.
  game.Data().StageEvents_2_1->SetDocuments({event});
  game->OnDataUpdated();
  Open("aurora_bay");
  EXPECT_FALSE(IsOn("Play"));
  EXPECT_FALSE(game.Find("Play/Sheen"));
}

TEST_F(SetupTest, ASeasonsStageOpensAgainOnceTheServicesAreBack) {
  Open("aurora_bay");
  game.GoOffline();
  game.Pass(2);
  EXPECT_FALSE(IsOn("Play"));
  // The screen isn't opened anew, so it has to notice the return by itself.
  game.SetOnline(true);
  game.Pass(2);
  EXPECT_TRUE(IsOn("Play"));
}

TEST_F(SetupTest, LocksTheChoiceOfCardsUntilItsLevel) {
  game.ReachLevel(1);
  engine::DeviceSettings().SetInt("stage_1_ref_card_index", 2);  // by another player
  Open();
  EXPECT_EQ(game.Text("Cards/Lock/Level"), "LEVEL 2");
  EXPECT_EQ(game.Text("Play/Cost/Note"), "x2 Cards");
  // While the choice is locked the tap changes nothing, and the saved 2 isn't used either.
  game.Tap("Many");
  EXPECT_EQ(View().GetCardIndex(), 0);
  game.ReachLevel(2);
  Open();
  EXPECT_FALSE(game.Find("Cards/Lock"));
}
