// The free coins of the lobby, as a player collects them.
#include <gmock/gmock.h>

#include "bonuses/PlayerBonusController.h"
#include "kit/ScreenGame.h"
#include "screens/bonuses/DailyBonusPopup.h"
#include "screens/bonuses/TimedBonusExplanationPopupView.h"
#include "ui/popups/OkPopup.h"
#include "ui/views/CasualViewController.h"

namespace {

// Puts the bonus popups over an ordinary screen and keeps what they report: `claims` holds the
// amount of each claim on the panel, `told` counts how often the daily popup called back.
class BonusesTest : public testing::Test {
 protected:
  BonusesTest() {
    game->m_playerBonus->UpdateFromInventory();
    // From 0 on, the coins owned later are just what the bonuses have paid.
    game.Own("coins", 0);
    engine::DeviceSettings().SetInt("stage_1_ref_help", 1);
    game.Choose("stage_1_ref");
    game.Open("GameSetup");  // any screen will do
    screen = game.world.GetActiveScene().GetRoots().front()->GetInChildren<CasualViewController>();
  }
  auto Count() {
    return [this] { ++told; };
  }
  void OpenPanel() {
    panel = engine::Object::Copy(engine::LoadTemplate("bonuses/panel"), &screen->GetObject())
                ->Get<TimedBonusExplanationPopupView>();
    // The second callback is the panel's way to the daily bonus, so a tap on Daily/Open ends in
    // OpenDaily.
    panel->Setup([this](int claimed) { claims.push_back(claimed); }, [this] { OpenDaily(); });
    panel->Show();
    game.Pass(1);
  }
  DailyBonusPopup* OpenDaily() {
    auto* popup =
        DailyBonusPopup::Create(screen, &screen->GetObject(), game->m_playerBonus->GetDailyBonus(), Count(), false);
    game.Pass(1);
    return popup;
  }
  // Moves the game's clock but runs no frames, so a test has to let a moment pass before the
  // screen shows the new time. Negative seconds set the clock back.
  void Wait(int seconds) { game->m_time->Configure(0, 0, game->GetTime() + seconds); }
  int CountLitBalls() {
    int lit = 0;
    // A ball counts as lit when it shows anything but the sprite for "off"; the comparison adds 1
    // or 0.
    for (auto* ball : game.Find("Hourly/Balls")->GetAllInChildren<engine::Image>())
      lit += ball->GetSprite() != engine::FindSprite("badges/streak-off");
    return lit;
  }
  ScreenGame game;
  CasualViewController* screen;
  TimedBonusExplanationPopupView* panel = nullptr;
  int told = 0;
  std::vector<int> claims;
};

}  // namespace

TEST_F(BonusesTest, PayTheCoinsOfTheDayOnce) {
  // The handle turns false when the popup is gone, so it can be asked after the popup has closed.
  engine::Handle popup = OpenDaily();
  EXPECT_EQ(game.Text("Popup/Window/Panel/Amount/Number"), "5,000");
  game.Tap("Popup/Window/Panel/Collect");
  EXPECT_EQ(game.Owned("coins"), 5000);
  // The first tap has paid at once, while the popup stays for its animation. A second tap in that
  // time must not pay again.
  game.Tap("Popup/Window/Panel/Collect");
  game.Pass(1);
  EXPECT_TRUE(popup) << "the coins are still flying";
  EXPECT_EQ(told, 0);
  game.Pass(2);
  EXPECT_FALSE(popup);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(game.Owned("coins"), 5000);
}

TEST_F(BonusesTest, SayWhenTheNetworkIsGone) {
  engine::Handle popup = OpenDaily();
  // The popup was opened while there was a network, so the loss is met only on collecting. Nothing
  // is paid, and when the message is closed the bonus popup goes too and still calls back once.
  game.GoOffline();
  game.Pass(12);
  game.Tap("Popup/Window/Panel/Collect");
  game.Pass(1);
  EXPECT_EQ(PopupView::GetFrontMostPopup()->GetObject().GetInChildren<engine::Text>()->GetText(),
            "Network connection not found");
  PopupView::GetFrontMostPopup()->ClosePopup();
  game.Pass(2);
  EXPECT_FALSE(popup);
  EXPECT_EQ(told, 1);
  OpenPanel();
  EXPECT_EQ(game.Text("Claim/Button/Timer"), "Offline");
  EXPECT_EQ(game.Text("Daily/Time/Number"), "Offline");
  EXPECT_EQ(game.Owned("coins"), 0);
}

TEST_F(BonusesTest, LightABallWithEachClaimAndBeginAnewAfterAFullRow) {
  OpenPanel();
  // Five claims light a ball each. The sixth finds a full row, pays 4500 instead of 1500 and puts
  // the balls out, and the seventh lights the first again. That makes 6 * 1500 + 4500, which is 9
  // * 1500.
  for (int lit : {1, 2, 3, 4, 5, 0, 1}) {
    EXPECT_EQ(game.Text("Claim/Button/Label"), "Collect");
    game.Tap("Claim/Button");
    EXPECT_EQ(CountLitBalls(), lit);
    // Tapping during the wait must do nothing: `claims` ends with one amount for each round of the
    // loop.
    game.Tap("Claim/Button");
    // The wait is an hour, so 3600 - 1803 leaves 29:57. The last digit isn't compared, as the
    // frames take time too. The 1800 seconds below then outlast the rest.
    Wait(1803);
    game.Pass(0.1f);
    EXPECT_THAT(game.Text("Claim/Button/Timer"), testing::StartsWith("00:29:5"));
    Wait(1800);
    game.Pass(0.1f);
  }
  EXPECT_THAT(claims, testing::ElementsAre(1500, 1500, 1500, 1500, 1500, 4500, 1500)) << "the sixth one is worth three";
  EXPECT_EQ(game.Owned("coins"), 9 * 1500);
}

TEST_F(BonusesTest, LeadToTheCoinsOfTheDayThatStillWait) {
  OpenPanel();
  // The panel shows either the button or the time until the next bonus; the button means that the
  // coins still wait.
  EXPECT_FALSE(game.Find("Daily/Time"));
  game.Tap("Daily/Open");
  game.Pass(2);
  EXPECT_FALSE(panel->GetObject().IsRunning());
  game.Tap("Popup/Window/Panel/Collect");
  game.Pass(3);
  EXPECT_EQ(game.Owned("coins"), 5000);
  // Going to the daily bonus only hid the panel, so the same one can be shown again, now with the
  // time.
  panel->Show();
  game.Pass(1);
  EXPECT_TRUE(game.Find("Daily/Time"));
  EXPECT_FALSE(game.Find("Daily/Open"));
}

TEST_F(BonusesTest, TellWhatMakesThemGrowUntilTheBackKeyClosesThem) {
  ASSERT_TRUE(game->m_playerBonus->GetDailyBonus()->ClaimBonus());
  Wait(3600);
  OpenPanel();
  EXPECT_EQ(game.Text("Daily/Time/Number"), "23H:0M");
  // This puts the clock about an hour before the claim it remembers. The time shown must stay
  // below a day all the same.
  Wait(-2 * 3600 - 60);  // the clock was ahead
  game.Pass(0.1f);
  EXPECT_EQ(game.Text("Daily/Time/Number"), "23H:1M");
  EXPECT_EQ(game.Text("Daily/Parts"), "5,000 base + <color=#FFD566CC>0 stage mastery</color>");
  EXPECT_EQ(game.Text("Bonuses/Window/Panel/Words/Two"), "- Earn 3x coins when completing B-I-N-G-O");
  // The key closes the panel and goes no further, so the scene behind it stays.
  engine::Input::Get().KeyDown(engine::Key::Back);
  game.Pass(1);
  EXPECT_FALSE(panel->GetObject().IsRunning());
  EXPECT_EQ(game.Scene(), "GameSetup");
}
