/*
 * Drives popups, their queue and the toaster notices without a player: buttons are raised by name
 * or called directly, and what the callbacks tell is gathered in a string. Time passes only
 * through game.Step. A popup takes a while to come and to go, so tests step about a second before
 * and after a press, and check in between where the order of events matters.
 */
#include <gtest/gtest.h>

#include "core/web/NetworkStatusCentre.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/ui/Selectable.h"
#include "kit/MediaGame.h"
#include "ui/popups/NoButtonPopup.h"
#include "ui/popups/OkPopup.h"
#include "ui/popups/PopupQueue.h"
#include "ui/popups/ToasterManager.h"
#include "ui/sound/LMSoundController.h"

namespace {

struct PopupTest : testing::Test {
  PopupTest() {
    screen = engine::Object::Make("Screen");
    screen->Add<engine::Canvas>();
  }
  OkPopup* Ask(const std::string& message) {
    return OkPopup::CreateWithOkCancel(
        nullptr, screen, message, "", [this] { told += "ok "; }, [this] { told += "cancel "; });
  }
  // Raises the click directly, without a touch. Find's result isn't checked, so a popup with this
  // button has to be on the screen.
  void Press(const char* button) { game.world.Find(button)->GetInChildren<engine::Button>()->GetClick().Raise(); }

  MediaGame game;
  engine::Object* screen;
  std::string told;
};

}  // namespace

TEST_F(PopupTest, AnswersOnceItIsOutOfSightAndThenGoes) {
  // A Handle can still be asked after the popup is destroyed and is then false; a plain pointer
  // would dangle.
  engine::Handle popup = Ask("Quit Game?");
  game.Step(0.1f, 10);
  Press("Ok");
  // Only the first press counts. This one and the Cancel fall into the time in which the popup is
  // already leaving.
  Press("Ok");
  Press("Cancel");
  // Too short for the popup to be gone, so the answer is still held back.
  game.Step(0.05f);
  EXPECT_EQ(told, "");
  game.Step(0.1f, 10);
  EXPECT_EQ(told, "ok ");
  EXPECT_FALSE(popup);
}

TEST_F(PopupTest, EnterTakesNoteOfAMessageAndAnswersNoQuestion) {
  const auto press = [this] {
    game.Step(0.1f, 10);
    engine::Input::Get().KeyDown(engine::Key::Enter);
    game.Step(0.1f, 10);
    // Hands over what was told and empties it, so that each press is judged by itself.
    return std::exchange(told, "");
  };
  OkPopup::CreateWithOk(
      nullptr, screen, "Purchase was cancelled.", "", [this] { told += "noted"; }, "OK");
  EXPECT_EQ(press(), "noted");
  Ask("Leave the club?");
  EXPECT_EQ(press(), "") << "it can't be taken back";
}

TEST_F(PopupTest, RetriesOnce) {
  int retries = 0;
  auto* popup = NetworkErrorPopup::Create(
      nullptr, screen, [&] { ++retries; }, "", "Network connection not found", "Retry");
  game.Step(0.1f, 10);
  popup->OnOkButtonPressed();
  // A second press must not bring a second retry.
  popup->OnOkButtonPressed();
  game.Step(0.1f, 10);
  EXPECT_EQ(retries, 1) << "the network is back, so there is nothing to wait for";
  // Three more seconds would bring to light a retry that comes late.
  game.Step(0.1f, 30);
  EXPECT_EQ(retries, 1);
}

TEST_F(PopupTest, LooksForTwoSecondsWhetherTheNetworkComesBack) {
  // Both the platform and the game's own status say that the network is away.
  engine::HoldNetworkReachable(false);
  game->m_networkStatus->ReportAvailability(false);
  int retries = 0;
  auto* popup = NetworkErrorPopup::Create(
      nullptr, screen, [&] { ++retries; }, "", "Network connection not found", "Retry");
  game.Step(0.1f, 10);
  popup->OnOkButtonPressed();
  popup->OnOkButtonPressed();
  EXPECT_EQ(game.world.Find("Message")->Get<engine::Text>()->GetText(), "Connecting ...");
  // 1.5 seconds after the press the popup is still looking. The 3 seconds after that go well past
  // the two seconds, and the retry is called although nothing has come back.
  game.Step(0.1f, 15);
  EXPECT_EQ(retries, 0);
  game.Step(0.1f, 30);
  EXPECT_EQ(retries, 1) << "whoever asked finds out by himself that it is still away";
}

TEST_F(PopupTest, GoesByItselfAfterItsTime) {
  // The last argument is the time in seconds. Of the 2 seconds stepped, one is left for going
  // away; a popup without a time stays.
  engine::Handle brief = NoButtonPopup::Create(nullptr, screen, "Soon over", "", 1);
  engine::Handle lasting = NoButtonPopup::Create(nullptr, screen, "Please wait");
  game.Step(0.1f, 20);
  EXPECT_FALSE(brief);
  EXPECT_TRUE(lasting);
}

TEST_F(PopupTest, AsksForPatienceInThePlayersLanguage) {
  game.texts.SetCurrentLanguage(RDLocalization::LanguageKey::German);
  // The English sentence is itself the key under which the translation is found.
  NoButtonPopup::Create(nullptr, screen, "Please wait while we contact the store.");
  EXPECT_EQ(game.world.Find("Message")->Get<engine::Text>()->GetText(), "Einen Moment, wir fragen den Shop.");
}

TEST_F(PopupTest, IsHeardWhenItComesAndGoesUnlessItRingsByItself) {
  // Notes the events in place of playing them and never calls their callbacks.
  struct : LMSoundController {
    void FireSoundEvent(EventKey key, int, SoundCategory, float, Callback) override { heard.push_back(key); }
    std::vector<EventKey> heard;
  } sound;
  game->audioController = &sound;
  auto comeAndGo = [&](const char* path) {
    PopupView::Create(path, nullptr, screen)->Show();
    game.Step(0.1f, 10);
    PopupView::GetFrontMostPopup()->Hide();
    game.Step(0.1f, 10);
    return std::exchange(sound.heard, {});
  };
  using Key = LMSoundEvents::EventKey;
  EXPECT_EQ(comeAndGo("OkPopupTemplate"), (std::vector{Key::OnWindowViewShow, Key::OnWindowViewHide}));
  // This one rings by itself, so the general sounds for coming and going are left out.
  EXPECT_EQ(comeAndGo("store/clip"), std::vector<Key>());
  // The recorder ends with this test body, but the game lives on in the fixture and must not keep
  // a pointer to it.
  game->audioController = nullptr;
}

TEST_F(PopupTest, KnowsWhichOneTheBackKeyCloses) {
  auto make = [&] { return PopupView::Create<OkPopup>("OkPopupTemplate", nullptr, screen); };
  auto *first = make(), *second = make(), *gone = make();
  // Shown in another order than they were made: what was made later lies on top, whenever it is
  // shown. The destroyed one has to drop out by itself.
  for (auto* popup : {second, gone, first}) popup->Show();
  gone->GetObject().Destroy();
  EXPECT_EQ(PopupView::GetFrontMostPopup(), second) << "it lies over the first one, though it was shown earlier";
  second->Hide();
  game.Step(0.1f, 10);
  EXPECT_EQ(PopupView::GetFrontMostPopup(), first);
}

TEST_F(PopupTest, RefusesWhatIsNoPopup) {
  // One path leads to nothing, the other to something that isn't a popup; both give null.
  EXPECT_EQ(PopupView::Create("NoSuchTemplate", nullptr, screen), nullptr);
  EXPECT_EQ(PopupView::Create("ui/button", nullptr, screen), nullptr);
}

TEST_F(PopupTest, QueuesPopups) {
  PopupQueue queue([&](bool hasMore) { told += hasMore ? "more " : "done "; });
  for (int i = 0; i < 3; ++i) {
    auto* popup = PopupView::Create<OkPopup>("OkPopupTemplate", nullptr, screen);
    // The queue learns only through CloseCallback that a popup is done, so each one has to call it
    // when answered.
    popup->Setup("", nullptr, [&] { queue.CloseCallback(); }, {});
    queue.Add(popup);
    // The second popup dies while it waits. The queue passes over it, which is why two presses are
    // enough for three popups.
    if (i == 1) popup->GetObject().Destroy();
  }
  queue.ShowNext();
  for (int i = 0; i < 2; ++i) {
    game.Step(0.1f, 10);
    Press("Ok");
    game.Step(0.1f, 10);
  }
  EXPECT_EQ(told, "more more done ");
}

TEST_F(PopupTest, GivesEachNoticeOnceARun) {
  ToasterManager toasters(game.features);
  ASSERT_TRUE(toasters.AddNotification("Goal", "Ten bingos", "goal_1"));
  EXPECT_FALSE(toasters.AddNotification("Goal", "Ten bingos", "goal_1"));
  // The preference is static and outlives this object, so it has to be turned on again below.
  // While it is off nothing is handed out or taken in, but "Ten bingos" stays waiting.
  ToasterManager::SetNotificationPreference(false);
  EXPECT_FALSE(toasters.GetLatestNotification());
  EXPECT_FALSE(toasters.AddNotification("Goal", "Two rounds", "goal_2"));
  ToasterManager::SetNotificationPreference(true);
  EXPECT_EQ(toasters.GetLatestNotification()->m_text, "Ten bingos");
  // Fetching a notice removes it.
  EXPECT_FALSE(toasters.GetLatestNotification());
  // The refusal while notices were off didn't use up "goal_2", so it may still be added.
  EXPECT_TRUE(toasters.AddNotification("Goal", "Two rounds", "goal_2", ToasterNotification::Way::Goals));
  // Forget drops only notices of the given way; the one for goals survives it.
  toasters.Forget(ToasterNotification::Way::Inbox);
  EXPECT_TRUE(toasters.GetLatestNotification());
  EXPECT_TRUE(toasters.AddNotification("Prize", "Coins", "board", ToasterNotification::Way::Inbox));
  toasters.Forget(ToasterNotification::Way::Inbox);
  EXPECT_FALSE(toasters.GetLatestNotification());
}
