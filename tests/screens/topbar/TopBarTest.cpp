// The top bar over real wallets, menus and popups.
#include <gmock/gmock.h>

#include "accounts/notices/NotificationManager.h"
#include "engine/draw/FancyGraphics.h"
#include "engine/platform/Application.h"
#include "kit/ScreenGame.h"
#include "screens/popups/LevelUpPopup.h"
#include "screens/setup/CardSelectView.h"
#include "screens/topbar/HUDMenuView.h"
#include "screens/topbar/SettingsView.h"
#include "screens/topbar/StageUnlockPopup.h"
#include "ui/popups/CarouselPopup.h"
#include "ui/popups/OkPopup.h"
#include "ui/popups/ToasterManager.h"
#include "ui/sound/LMSoundController.h"

using testing::ElementsAre;

namespace {

// A player of level 2 with 5,000 coins who stands in the setup scene of one stage. The bar and the
// screen are real, so each test taps or calls them and then lets time pass before it looks.
class TopBarTest : public testing::Test {
 protected:
  TopBarTest() {
    game.ReachLevel(2);
    game.Own("coins", 5000);
    engine::DeviceSettings().SetInt("stage_1_ref_help", 1);
    game.Choose("stage_1_ref");
    // Opened last: the bar reads level, wallet and stage as it appears, and later changes reach it
    // only by a refresh.
    game.Open("GameSetup");
    bar = game.Find("TopBar")->Get<HUDMenuView>();
    main = game.Find("Setup")->Get<CardSelectView>();
  }
  // The first T that is running, or null. One that exists but is switched off doesn't count, so a
  // closed popup isn't taken for a shown one.
  template <class T>
  T* Shown() {
    for (auto* found : game.world.GetActiveScene().GetRoots().front()->GetAllInChildren<T>())
      if (found->GetObject().IsRunning()) return found;
    return nullptr;
  }
  // Goes from level - levels up to level: ShowLevelUp(5, false, 3) starts at 2. Each call of the
  // callback is kept in answers, where true says that more is to come.
  void ShowLevelUp(int level, bool opensAutoDaub, int levels = 1) {
    bar->ShowLevelUpPopup(level - levels, level, {}, opensAutoDaub, main->GetParentController(), main, nullptr,
                          [this](bool hasMore) { answers.push_back(hasMore); });
    game.Pass(1);
  }
  ScreenGame game;
  HUDMenuView* bar;
  CardSelectView* main;
  std::vector<bool> answers;
};

}  // namespace

TEST_F(TopBarTest, RollsToWhatThePlayerOwns) {
  EXPECT_EQ(game.Text("Coins/Amount"), "5,000");
  game.Own("coins", 12'345);
  game.Pass(2);
  EXPECT_EQ(game.Text("Coins/Amount"), "5,000") << "only when it is told to look";
  bar->RefreshInventoryData();
  // Half a second in, the number is on its way and shows neither end; one second more and it has
  // arrived.
  game.Pass(0.5f);
  EXPECT_NE(game.Text("Coins/Amount"), "5,000");
  EXPECT_NE(game.Text("Coins/Amount"), "12,345");
  game.Pass(1);
  EXPECT_EQ(game.Text("Coins/Amount"), "12,345");
}

TEST_F(TopBarTest, FillsTheBarOnceForSeveralLevels) {
  auto& filling = *game.Find("Level/Bar")->Get<engine::Slider>();
  // Half of what level 5 needs lies above its start, so the bar has to come to rest at 0.5.
  game.Own("xp", int(ExpUtils::TotalExpForLevel(5) + ExpUtils::ExpRequiredToLevelUp(5) / 2));
  bar->RefreshInventoryData();
  // The bar is nearly full while the label still says 2. It then goes straight to level 5, with
  // one filling for three levels rather than one for each.
  game.Pass(0.9f);
  EXPECT_GT(filling.GetValue(), 0.8f);
  EXPECT_EQ(game.Text("Level/Label"), "LEVEL 2");
  game.Pass(1.5f);
  EXPECT_NEAR(filling.GetValue(), 0.5f, 0.01f);
  EXPECT_EQ(game.Text("Level/Label"), "LEVEL 5");
}

TEST_F(TopBarTest, GoesBackByTheNewestWay) {
  std::string way;
  // Ways back are stacked: the last one added is the first taken, so the letters come out as
  // "cba". The name is captured by value, since the loop variable changes.
  for (char name : {'a', 'b', 'c'}) bar->ShowBackButton([&way, name] { way += name; });
  // The menu button gives its place to the back button until the last way is used up.
  EXPECT_FALSE(game.Find("TopBar/Menu"));
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(game.Find("TopBar/Back"));
    bar->OnBackButtonClicked();
  }
  EXPECT_EQ(way, "cba");
  EXPECT_FALSE(game.Find("TopBar/Back"));
  EXPECT_TRUE(game.Find("TopBar/Menu"));
}

TEST_F(TopBarTest, SaysOnceThatThereIsNoNetwork) {
  int retries = 0;
  auto check = [&] {
    return bar->CheckNetworkConnection(
        main->GetParentController(), &main->GetObject(), [&] { ++retries; }, "No", "Retry");
  };
  EXPECT_TRUE(check());
  game.GoOffline();
  // Leaves time for the loss to be noticed before the check is expected to fail.
  game.Pass(12);
  EXPECT_FALSE(check());
  auto* first = Shown<NetworkErrorPopup>();
  // While the popup is up, another check still says no but must not put a second one on top.
  EXPECT_FALSE(check());
  EXPECT_EQ(game.world.GetActiveScene().GetRoots().front()->GetAllInChildren<NetworkErrorPopup>().size(), 1u);
  first->ClosePopup();
  game.Pass(1);
  // Closing the popup is what runs the retry, once. After that the next failing check may show a
  // popup again.
  EXPECT_EQ(retries, 1);
  EXPECT_FALSE(check());
  EXPECT_TRUE(Shown<NetworkErrorPopup>());
}

TEST_F(TopBarTest, TellsAllThatALevelBrings) {
  // Three popups come one after the other: the level, the carousel because auto daub opens, and
  // the stage. Every one but the last reports that more follows.
  ShowLevelUp(3, true);  // opens a second stage
  Shown<LevelUpPopup>()->OnContinueButtonClicked();
  game.Pass(1);
  Shown<CarouselPopup>()->ClosePopup();
  game.Pass(1);
  EXPECT_THAT(answers, ElementsAre(true, true));
  Shown<StageUnlockPopup>()->OnContinueButtonClicked();
  game.Pass(1);
  EXPECT_THAT(answers, ElementsAre(true, true, false));
  // Asking for the new stage also uses it up, so the second call finds nothing.
  EXPECT_EQ(HUDMenuView::CheckNewStageRef(), "castle_dream");
  EXPECT_EQ(HUDMenuView::CheckNewStageRef(), "");
  EXPECT_EQ(game.Owned("max_bet_badge"), 0);
  // The badge is in the wallet as soon as the popup is shown, before anything is tapped.
  ShowLevelUp(4, false);  // a higher bet
  EXPECT_EQ(game.Owned("max_bet_badge"), 1);
}

TEST_F(TopBarTest, ANewStageCanBePlayedOnceItsArtIsHere) {
  auto& art = game.Bundle("castle_dream");
  for (const auto arrives : {false, true}) {
    art.status = ScreenGame::Status::DownloadingFromServer;
    ShowLevelUp(3, false);
    // The art may arrive while the first popup is still open. What counts is its status when the
    // stage popup comes up, and only then is there a button to play.
    if (arrives) art.status = ScreenGame::Status::Downloaded;
    Shown<LevelUpPopup>()->OnContinueButtonClicked();
    game.Pass(1);
    EXPECT_EQ(bool(game.Find("Buttons/Play")), arrives);
    // Closes the popup, so the second round doesn't find the first one's.
    Shown<StageUnlockPopup>()->OnContinueButtonClicked();
    game.Pass(1);
  }
}

TEST_F(TopBarTest, TellsWhatTheLevelsBringThatWereJumpedOver) {
  // From 2 to 5 in one go: the stage of level 3 and the higher bet of level 4 are passed over, and
  // both must still be given.
  ShowLevelUp(5, false, 3);
  EXPECT_EQ(game.Owned("max_bet_badge"), 1);
  Shown<LevelUpPopup>()->OnContinueButtonClicked();
  game.Pass(1);
  EXPECT_TRUE(Shown<StageUnlockPopup>());
  EXPECT_EQ(HUDMenuView::CheckNewStageRef(), "castle_dream");
}

TEST_F(TopBarTest, HasRoomForWhatSeveralLevelsBring) {
  RewardGroup rewards;
  for (auto* item : {"coins", "tokens", "parrot", "crab", "turtle"}) rewards.AddReward(item, 1);
  auto* popup =
      LevelUpPopup::Create(main->GetParentController(), &main->GetObject(), 7, rewards, true, nullptr, {}, false);
  game.Pass(1);
  // What is won is split over two rows, and each has to show three things.
  for (const char* name : {"Rewards", "More"}) {
    const auto* row = popup->GetObject().FindChild(name);
    const auto* panel = row->GetParent();
    int things = 0;
    for (int i = 0; i < row->GetChildCount(); ++i) {
      const auto& thing = *row->GetChild(i);
      // Children that are switched off are not seen and take no room.
      if (!thing.IsRunning()) continue;
      ++things;
      const float half = thing.GetRect()->GetWidth() / 2;
      // Both edges of a thing are taken to the panel's own space by way of the world, so scaling
      // in between counts. The panel's middle is 0: with a width of 600, no edge may lie beyond
      // 300 to either side.
      for (const float side : {-half, half})
        EXPECT_LE(std::abs(panel->ToLocal(thing.ToWorld({side, 0, 0})).x), panel->GetRect()->GetWidth() / 2) << i;
    }
    EXPECT_EQ(things, 3) << name;
  }
}

TEST_F(TopBarTest, HasNothingToShowOverAScreenThatIsGone) {
  // Without an object to hang the popup on, the answer is false at once, so a caller that waits
  // for it can go on. An empty callback must be bearable too.
  bar->ShowLevelUpPopup(2, 3, {}, true, main->GetParentController(), nullptr, nullptr,
                        [this](bool hasMore) { answers.push_back(hasMore); });
  EXPECT_THAT(answers, ElementsAre(false));
  bar->ShowLevelUpPopup(2, 3, {}, true, main->GetParentController(), nullptr, nullptr, {});
  EXPECT_FALSE(Shown<LevelUpPopup>());
}

TEST_F(TopBarTest, SettingsSwitchWhatIsHeard) {
  auto open = [&] {
    game.Tap("TopBar/Menu");
    game.Pass(1);
    game.Tap("Entries/Settings");
    game.Pass(1);
  };
  open();
  EXPECT_FALSE(game.Find("Entries/Settings"));
  game.Tap("Music/Switch");
  EXPECT_TRUE(game->audioController->CategoryMuted(SoundCategory::BGM));
  EXPECT_FALSE(game->audioController->CategoryMuted(SoundCategory::SFX));
  game.Tap("TopBar/Back");
  game.Pass(1);
  EXPECT_FALSE(Shown<SettingsView>());
  open();
  // This is a new view: its switches have to be set from what is muted, not from how the last view
  // was left.
  EXPECT_FALSE(game.Find("Music/Switch")->Get<engine::Toggle>()->IsOn());
  EXPECT_TRUE(game.Find("Sounds/Switch")->Get<engine::Toggle>()->IsOn());
  game.Tap("Music/Switch");
  EXPECT_FALSE(game->audioController->CategoryMuted(SoundCategory::BGM));
}

TEST_F(TopBarTest, OneSwitchIsForAllNotices) {
  bar->ShowSettings(*main, true, true);
  game.Pass(1);
  // Notices start switched on, so the first tap turns them off and the second on again. Both
  // places that keep the choice have to follow each time.
  for (const bool wanted : {false, true}) {
    game.Tap("Notices/Switch");
    EXPECT_EQ(NotificationManager::AreNotificationsMuted(), !wanted);
    EXPECT_EQ(ToasterManager::GetNotificationPreference(), wanted);
  }
}

TEST_F(TopBarTest, SettingsShowWhatThereIsToRead) {
  std::vector<std::string> opened;
  // Catches the addresses instead of opening them. The opener is shared by the whole program and
  // refers to a local list, so it is taken out again below.
  engine::SetLinkOpener([&](const std::string& url) { opened.push_back(url); });
  auto environment = std::make_shared<CasualEnvironment>();
  environment->legalPagesURL = "http://legal";
  // Set before the settings open; the links are this address with a path behind it.
  game->m_environment = environment;
  bar->ShowSettings(*main, true, true);
  game.Pass(1);
  game.Tap("Reading/Terms");
  game.Tap("Reading/Privacy");
  engine::SetLinkOpener({});
  EXPECT_THAT(opened, ElementsAre("http://legal/terms-of-service/", "http://legal/privacy/"));

  game.Tap("Reading/Credits");
  game.Pass(1);
  // The credits take the place of the page, and Back brings the page back before it closes the
  // settings.
  EXPECT_FALSE(game.Find("Page"));
  std::vector<std::string> words;
  for (auto* text : game.Find("Makers/List/View/Rows")->GetAllInChildren<engine::Text>())
    if (text->GetObject().IsRunning()) words.push_back(text->GetText());
  EXPECT_THAT(words, ElementsAre("Icons", testing::_, "Fonts", testing::HasSubstr("Lilita One"), "Sounds",
                                 testing::HasSubstr("FluidR3")));
  game.Tap("TopBar/Back");
  game.Pass(1);
  EXPECT_TRUE(game.Find("Page"));
  EXPECT_FALSE(game.Find("Makers"));

  game.Tap("Reading/Credits");
  // Back is tapped in the same moment as the credits. It must already lead to the page, and the
  // credits must not turn up later.
  game.Tap("TopBar/Back");  // before they have come
  game.Pass(1);
  EXPECT_TRUE(game.Find("Page"));
  EXPECT_FALSE(game.Find("Makers"));
  game.Tap("TopBar/Back");
  game.Pass(1);
  EXPECT_FALSE(Shown<SettingsView>());
}

TEST_F(TopBarTest, FancyGraphicsGoAtOnceAndStayAway) {
  bar->ShowSettings(*main, true, true);
  game.Pass(1);
  game.Tap("Fancy/Switch");
  EXPECT_FALSE(engine::HasFancyGraphics());
  // Asked with a default of 1, so a 0 shows that the choice was really saved.
  EXPECT_EQ(engine::DeviceSettings().GetInt("fancy_graphics", 1), 0);
  // The switch holds for the whole program; the tests after this one expect it on.
  engine::SetFancyGraphics(true);
}
