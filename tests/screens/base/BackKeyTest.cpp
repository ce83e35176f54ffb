// The back key over a real screen: what lies in front goes first, and whoever waits for an answer gets one.
#include <gtest/gtest.h>

#include "kit/ScreenGame.h"
#include "screens/topbar/HUDMenuView.h"
#include "screens/topbar/SettingsView.h"
#include "ui/popups/NoButtonPopup.h"
#include "ui/popups/OkPopup.h"
#include "ui/views/CasualViewController.h"

namespace {

// Opens a screen with its top bar and keeps in one string what the popups' callbacks say. What a
// press of the key has answered, and in which order, can so be compared as text.
class BackKeyTest : public testing::Test {
 protected:
  BackKeyTest() {
    engine::DeviceSettings().SetInt("stage_1_ref_help", 1);  // it was seen
    game.Choose("stage_1_ref");
    game.Open("GameSetup");
    bar = game.Find("TopBar")->Get<HUDMenuView>();
    screen = bar->GetParentController();
  }
  OkPopup* Tell(engine::Object& parent, const std::string& name) {
    return OkPopup::CreateWithOk(screen, &parent, name, "", Note(name + " ok "), "OK");
  }
  OkPopup* Ask(engine::Object& parent, const std::string& name) {
    return OkPopup::CreateWithOkCancel(screen, &parent, name, "", Note(name + " ok "), Note(name + " cancel "));
  }
  std::function<void()> Note(const std::string& what) {
    return [this, what] { told += what; };
  }
  // The exchange empties the string, so each call returns only what was said since the one before.
  std::string PressBack() {
    engine::Input::Get().KeyDown(engine::Key::Back);
    game.Pass(1);
    return std::exchange(told, {});
  }
  bool AreSettingsOpen() { return screen->GetObject().GetInChildren<SettingsView>(); }

  ScreenGame game;
  HUDMenuView* bar;
  CasualViewController* screen;
  std::string told;
};

}  // namespace

// A popup with one button answers ok to the key, one with two answers cancel. The place in front
// decides and not the time, so the popup under the bar comes last. While one of them is left the
// scene stays; the press after that leads to the Lobby.
TEST_F(BackKeyTest, AnswersPopupsFromTheFrontToTheBack) {
  Ask(screen->GetObject(), "first");
  Tell(screen->GetObject(), "second");
  Ask(bar->GetObject(), "below them");  // though it is the last one shown
  game.Pass(1);
  EXPECT_EQ(PressBack(), "second ok ");
  EXPECT_EQ(PressBack(), "first cancel ");
  EXPECT_EQ(PressBack(), "below them cancel ");
  EXPECT_EQ(game.Scene(), "GameSetup");
  game.Pass(1);
  PressBack();
  game.Pass(1);
  EXPECT_EQ(game.Scene(), "Lobby");
}

TEST_F(BackKeyTest, WaitsWithAMessageThatHasNoButton) {
  // Without a button there is no answer to give, so the popup has to stay. It also keeps the key
  // from the screen behind it, which would leave otherwise.
  auto* waiting = NoButtonPopup::Create(screen, &screen->GetObject(), "Please wait");
  game.Pass(1);
  PressBack();
  EXPECT_TRUE(waiting->GetObject().IsRunning());
  EXPECT_EQ(game.Scene(), "GameSetup");
}

TEST_F(BackKeyTest, ClosesThePanelBelowAQuestionAfterIt) {
  game.Tap("TopBar/Menu");
  game.Pass(1);
  game.Tap("Entries/Settings");
  game.Pass(1);
  // One press must do one thing: the first cancels the question and leaves the settings open, the
  // second closes them, and the scene is still the same.
  Ask(screen->GetObject(), "sure");
  game.Pass(1);
  EXPECT_EQ(PressBack(), "sure cancel ");
  EXPECT_TRUE(AreSettingsOpen());
  PressBack();
  EXPECT_FALSE(AreSettingsOpen());
  EXPECT_EQ(game.Scene(), "GameSetup");
}

// As the store does, whose cross is the arrow in the top bar.
TEST_F(BackKeyTest, TakesTheWayBackThatAPopupHasOpened) {
  engine::Handle store = Tell(screen->GetObject(), "store");
  // The arrow's callback notes itself before it closes the store, and closing calls the store's
  // ok, hence "arrow store ok ". The question shown later lies in front and is answered first, and
  // once the store is closed the arrow is gone.
  bar->ShowBackButton([&] { told += "arrow ", store->ClosePopup(); });
  Ask(screen->GetObject(), "buy");
  game.Pass(1);
  EXPECT_EQ(PressBack(), "buy cancel ");
  EXPECT_EQ(PressBack(), "arrow store ok ");
  EXPECT_FALSE(game.Find("TopBar/Back"));
}
