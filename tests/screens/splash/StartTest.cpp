// From the first scene to the lobby, as a player gets there, over the local services.
#include <algorithm>
#include <cstdlib>
#include <gmock/gmock.h>
#include <set>

#include "accounts/login/VexoAuth.h"
#include "accounts/support/AccountDeletion.h"
#include "assets/AssetBundleController.h"
#include "core/FileEncryption.h"
#include "core/LumoraGame.h"
#include "core/scenes/CasualSceneManager.h"
#include "core/web/WebRequest.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RuntimeItem.h"
#include "economy/levels/ExpUtils.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/WebFetch.h"
#include "engine/scene/SceneFile.h"
#include "engine/scene/World.h"
#include "engine/ui/Dispatch.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextInput.h"
#include "kit/CapturedLog.h"
#include "kit/ServicesTest.h"
#include "kit/Tap.h"
#include "kit/Unreadable.h"
#include "screens/lobby/LobbyFeaturedViewItem.h"
#include "screens/lobby/LobbyViewController.h"
#include "screens/lobby/StageView.h"
#include "screens/support/WipeUserDataPopup.h"
#include "screens/updates/UpdatesController.h"
#include "ui/popups/OkPopup.h"
#include "ui/texts/TextHelper.h"
#include "ui/views/CasualViewController.h"

using engine::Object;

namespace {

// Runs the whole game from Bootstrap over Splash to Lobby against a local server, while tests take
// away the network, the disk, the clock or sensible answers. Frame moves a held clock and the
// world together, and Wait, Pass and Tap are built on it. Restart replaces the running game but
// leaves the device's files and the server's database, so many tests note the player's ID and
// coins, start again and compare. Trouble is set before the step it shall hit and lasts until its
// count is used up or Calm ends it.
class StartTest : public ServicesTest {
 protected:
  // The address of the services and the held clock have to be in place before Bootstrap is loaded,
  // since the game starts from that scene.
  StartTest() {
    setenv("LUMORA_SERVICES", m_server.Url().c_str(), 1);
    engine::HoldRealTime(m_now);
    engine::Input::Get().Reset();
    engine::AddDrawing(world);
    engine::AddInput(world);
    world.LoadScene("Bootstrap");
  }
  // What is undone here belongs to the process or the engine, not to this fixture, and would
  // otherwise reach into the next test.
  ~StartTest() override {
    unsetenv("LUMORA_SERVICES");
    engine::HoldRealTime({});
    engine::HoldDeviceClock({});
    engine::HoldNetworkReachable({});
    engine::ForgetQuitRequest();
  }

  // The clock moves before the step, so whatever reads it during the frame sees the new time.
  // Calls put off to the end of a frame run last; the default of 0.02 makes 50 frames a second.
  void Frame(float seconds = 0.02f) {
    engine::HoldRealTime(m_now += seconds);
    world.Step(seconds);
    engine::RunCallsAfterFrame();
  }
  // Gives up after 120 seconds of the held clock, about 6000 frames. It then throws with the
  // scene's name and the captured log, which ends the test before anything uses an object that
  // never came.
  template <class Condition>
  void Wait(Condition condition) {
    const double end = m_now + 120;
    // The time limit is checked first, so a condition that comes true only after the end still
    // counts as missed, and the next line can tell the outcome from the clock alone.
    StepUntil([&] { Frame(); }, [&] { return m_now > end || condition(); });
    if (m_now <= end) return;
    std::string lines = "nothing comes after " + world.GetActiveScene().GetName();
    for (auto& line : log.Take()) lines += "\n" + line;
    throw std::runtime_error(lines);
  }
  // Whole frames only, so slightly more than the given time may go by.
  void Pass(double seconds) {
    for (const double end = m_now + seconds; m_now < end;) Frame();
  }
  // Tries each root of the active scene and skips objects that aren't running. Gives null when
  // nothing fits, which Tap and Words don't check: wait for the path before calling them.
  Object* Find(const std::string& path) {
    for (auto& root : world.GetActiveScene().GetRoots())
      if (Object* object = engine::FindInScope(*root, path); object && object->IsRunning()) return object;
    return nullptr;
  }
  void WaitForScene(const std::string& name, const std::string& object) {
    Wait([&] { return world.GetActiveScene().GetName() == name && Find(object); });
  }
  void Tap(const std::string& path) {
    ::Tap(*Find(path), [this] { Frame(); });
  }
  // Goes by way of the Play button, so it needs a start that stops at Splash. A known player
  // without services gets to the lobby without it, and tests of that wait for the lobby directly.
  void Play() {
    WaitForScene("Splash", "Buttons/Play");
    Pass(0.5);
    Tap("Buttons/Play");
    WaitForScene("Lobby", "Stages/View/Things/Stage");
    Pass(0.5);
  }
  // Searches the whole world instead of the active scene, so a popup is found wherever it hangs.
  std::vector<OkPopup*> FindPopups() {
    std::vector<OkPopup*> popups;
    for (Object* object : world.GetAllObjects())
      if (auto* popup = object->Get<OkPopup>(); popup && object->IsRunning()) popups.push_back(popup);
    return popups;
  }
  OkPopup* FindPopup() {
    auto popups = FindPopups();
    return popups.empty() ? nullptr : popups[0];
  }
  // The old game goes only at the end of a frame. Without these frames a caller waiting for the
  // lobby could find the old one and go on at once.
  void Restart() {
    Game().ResetToLoginLoadState();
    Frame();
    Frame();
  }
  // Waits for a popup and throws if none comes. After EXPECT_FALSE(FindPopup()) it is still
  // harmless, because the message of an expectation is evaluated only when that fails.
  std::string PopupText() {
    Wait([&] { return FindPopup(); });
    return FindPopup()->GetObject().FindChild("Message")->Get<engine::Text>()->GetText();
  }
  void ReadOfDeletion() {
    EXPECT_EQ(PopupText(), "Your account was deleted.");
    FindPopup()->OnOkButtonPressed();
    Wait([&] { return !FindPopup(); });
  }
  std::string Words(const std::string& path) { return Find(path)->GetInChildren<engine::Text>()->GetText(); }
  // Reads what the player sees, not the inventory: "12,000" loses its comma and becomes 12000. The
  // scene has to have its top bar by now.
  int Coins() {
    std::string digits = Words("TopBar/Coins/Amount");
    std::erase(digits, ',');
    return std::stoi(digits);
  }
  static LumoraGame& Game() { return *LumoraGame::Get(); }
  // The caller decides how the services go away, so the same story is told for a stopped server
  // and for a missing network. The first start has to fail with a message, the later one has to
  // show the same coins.
  void BeginOffline(const std::function<void(bool online)>& setOnline) {
    setOnline(false);
    EXPECT_EQ(PopupText(), "You need a network connection to sign in the first time");
    Pass(10);
    EXPECT_EQ(FindPopups().size(), 1) << "he is told once, however often the game tries";
    setOnline(true);
    FindPopup()->ClosePopup();
    Play();
    const int coins = Coins();

    setOnline(false);
    Restart();
    // No tap on Play here: without services a known player is taken to the lobby by the game
    // itself.
    WaitForScene("Lobby", "Stages/View/Things/Stage");
    Pass(1);
    EXPECT_EQ(Coins(), coins);
    EXPECT_FALSE(FindPopup()) << PopupText();
  }

  double m_now = 100;
  CapturedLog log;
  engine::World world;
};

}  // namespace

TEST_F(StartTest, ANewPlayerGetsToTheLobbyAndChoosesAStage) {
  Play();
  EXPECT_EQ(Game().m_eLoadState, ELoadingState::Ready);
  EXPECT_THAT(Coins(), testing::AnyOf(12'000, 20'000)) << "a test group starts with more";
  EXPECT_EQ(Words("TopBar/Gems/Amount"), "25");
  EXPECT_EQ(Words("TopBar/Level/Label"), "LEVEL 1");
  auto errors = log.Take();
  std::erase_if(errors, [](auto& line) {
    // The clock of this test runs fast, so reports may take too long for it on a busy machine.
    const bool isReport = line.starts_with("error: Tallix: ") || line.starts_with("error: Metrics - ");
    return isReport || !line.starts_with("error");
  });
  EXPECT_THAT(errors, testing::ElementsAre("error: Error invalid club list in query!")) << "he is in no club";

  std::vector<StageView*> tiles = Find("Stages/View/Things")->GetAllInChildren<StageView>();
  ASSERT_GE(tiles.size(), 4);
  // The second stage is still locked, so selecting it must leave the config null; tapping the
  // first one below then sets both configs.
  tiles[1]->OnStageSelect();
  EXPECT_EQ(Game().m_gameLogicConfig, nullptr) << "it is locked";
  Tap("Stages/View/Things/Stage/Tile");
  EXPECT_NE(Game().m_gameLogicConfig, nullptr);
  EXPECT_NE(Game().m_currentBonusLogicConfig, nullptr);
}

TEST_F(StartTest, AClockBeyond2038KeepsNobodyOut) {
  // Seconds since 1970 in a signed 32-bit number end at 2,147,483,647, in January 2038. This
  // moment is 2,182,593,600.
  const auto late = engine::DateTime::Parse("2039-03-01T12:00:00Z").value();
  engine::HoldDeviceClock(late);
  // The server is given the same moment in whole seconds, so that device and services agree on the
  // time.
  m_server.SetTime((late - engine::DateTime::FromUnix(0)).ticks / engine::TimeSpan::kPerSecond);
  Play();
  Pass(8);
  const int coins = Coins();
  EXPECT_GE(coins, 12'000);
  Restart();
  Play();
  EXPECT_EQ(Coins(), coins);
}

TEST_F(StartTest, ABannerTellsOfWhatHasOpened) {
  Play();
  Game().m_inventory->Transaction("xp", int(ExpUtils::TotalExpForLevel(3)), "test", "test");  // newcomers see none
  // No extra frames are needed here, because Play first waits for Splash and can't mistake the old
  // lobby for the new one.
  Game().ResetToLoginLoadState();
  Play();
  Wait([this] {
    const auto* banner = Find("Featured")->GetInChildren<LobbyFeaturedViewItem>();
    return banner && banner->IsRunning();
  });
}

TEST_F(StartTest, ThePlayerStaysTheSameUntilTheDeviceForgetsHim) {
  Play();
  const std::string player = Game().GetUserID();
  const int coins = Coins();
  Game().m_inventory->Transaction("coins", -2000, "test", "test");
  // The handle turns false once its game is destroyed, which shows when that happens.
  const engine::Handle<LumoraGame> first = &Game();
  Game().ResetToLoginLoadState();
  // A second reset within the same frame must do no more harm than one.
  Game().ResetToLoginLoadState();
  EXPECT_TRUE(first) << "it goes after the frame";
  Frame();
  EXPECT_FALSE(first);
  Play();
  EXPECT_EQ(Game().GetUserID(), player);
  EXPECT_EQ(Coins(), coins - 2000);

  Game().DeleteAllUserData();
  Frame();
  Frame();
  // Checked before the message is read and a new player begins, since that start writes files
  // again.
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
    EXPECT_TRUE(std::filesystem::is_empty(engine::FolderPath(folder))) << "written after it was forgotten";
  ReadOfDeletion();
  Play();
  EXPECT_NE(Game().GetUserID(), player);
  EXPECT_GE(Coins(), 12'000);
}

TEST_F(StartTest, ThePlayerStaysTheSameWhenTheServicesLoseTheirDatabase) {
  Play();
  const std::string player = Game().GetUserID();
  Game().m_inventory->Transaction("coins", 777, "test", "test");
  const int coins = Game().m_inventory->QuantityOfItem("coins");
  Pass(3);
  auto& database = m_server.GetDatabase();
  // Empties each table but keeps the tables themselves, so the server goes on working and merely
  // knows nobody.
  for (auto& table : database.Run("SELECT name FROM sqlite_master WHERE type = 'table'"))
    database.Run("DELETE FROM \"" + table.Text(0) + "\"");
  // The first start has to bring the player back from what the device holds; the second has to get
  // along with what the first one left on the server.
  for (int start = 0; start < 2; ++start) {
    Restart();
    Play();
    EXPECT_EQ(Game().GetUserID(), player);
    EXPECT_EQ(Coins(), coins);
  }
}

TEST_F(StartTest, WhoDeletesTheAccountLeavesNothingBehind) {
  Play();
  // First a deletion that goes through, then one whose request fails and which is finished by the
  // next start.
  for (const bool isInterrupted : {false, true}) {
    const std::string player = Game().GetUserID();
    const auto rows = [&](const char* table) {
      return m_server.GetDatabase().Run(fmt::format("SELECT 1 FROM {} WHERE player = ?", table), {player}).size();
    };
    // The condition becomes part of the query's text, while the value is bound to its placeholder.
    const auto devices = [&](const char* condition, const std::string& value) {
      return m_server.GetEvents().Run(
          fmt::format("SELECT event ->> '$.device.device_id' FROM events WHERE {} = ?", condition), {value});
    };
    const std::string device = devices("name", "install").back().Text(0);
    auto* controller =
        Game().m_sceneManager->m_ActiveSceneController->GetObject().GetInChildren<CasualViewController>();
    auto* popup = WipeUserDataPopup::Create(controller, &controller->GetObject());
    Pass(1);
    popup->GetObject().GetInChildren<engine::TextInput>()->SetText("confirm");
    if (isInterrupted) m_server.Disturb(services::Trouble::Fail, "/scrub");
    // Forgets the calls so far, so that the search below finds only what came after the
    // confirmation.
    m_server.TakeCalls();
    popup->OnPressConfirm();
    const engine::Handle<LumoraGame> game = &Game();
    if (isInterrupted) {
      Wait([] { return AccountDeletion::IsUnfinished(); });
      Pass(1);
      EXPECT_TRUE(game) << "he may try again";
      Restart();
    }
    // The handle was taken before any restart. In the interrupted round that restart has already
    // ended this game, so the wait is over at once.
    Wait([&] { return !game; });
    EXPECT_TRUE(std::ranges::any_of(
        m_server.TakeCalls(), [](auto& call) { return call.body.find("user_confirmed_delete") != call.body.npos; }));
    ReadOfDeletion();
    Play();
    EXPECT_NE(Game().GetUserID(), player);
    EXPECT_FALSE(AccountDeletion::IsUnfinished());
    if (isInterrupted) continue;
    EXPECT_EQ(rows("items") + rows("credentials"), 0u);
    EXPECT_THAT(devices("event ->> '$.device.device_id'", device), testing::IsEmpty());
  }
}

TEST_F(StartTest, WithoutAnyServiceANewPlayerIsToldAndAKnownOnePlays) {
  // Here the device still has a network, but nobody answers.
  BeginOffline([this](bool online) { online ? m_server.Start() : m_server.Stop(); });
}

// Here the server keeps running, but the engine reports no network.
TEST_F(StartTest, WithoutANetworkANewPlayerIsToldAndAKnownOnePlays) { BeginOffline(&engine::HoldNetworkReachable); }

TEST_F(StartTest, WhatWasWonWithoutTheServicesArrivesOnceTheyAreBack) {
  Play();
  const std::string player = Game().GetUserID();
  m_server.Stop();
  Restart();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  Game().m_inventory->Transaction("coins", 777, "test", "test");
  const int coins = Game().m_inventory->QuantityOfItem("coins");
  m_server.Start();
  // Asks the server's own table, where the row may be missing or old at first. The game isn't
  // started again, so the coins have to be sent from the running lobby.
  Wait([&] {
    auto rows = m_server.GetDatabase().Run(
        "SELECT traits ->> 'quantity' FROM items WHERE player = ? AND reference = 'coins'", {player});
    return !rows.empty() && rows[0].Int(0) == coins;
  });
  EXPECT_TRUE(Game().IsOnlineAndTimeValid());
  EXPECT_EQ(world.GetActiveScene().GetName(), "Lobby");
  EXPECT_FALSE(FindPopup()) << PopupText();
}

TEST_F(StartTest, AKnownPlayerPlaysWhateverTheServicesAnswer) {
  Play();
  const int coins = Coins();
  for (auto trouble : {services::Trouble::Fail, services::Trouble::Rubbish, services::Trouble::LoseReply}) {
    for (const char* path : {"/", "/auth"}) {
      SCOPED_TRACE(fmt::format("trouble {} at {}", int(trouble), path));
      // A count far above what one start asks for, so the trouble lasts until Calm.
      m_server.Disturb(trouble, path, 10'000);
      Restart();
      // Depending on the trouble the start may stop at Splash or go straight on to the lobby; both
      // are accepted.
      Wait([&] { return Find("Buttons/Play") || world.GetActiveScene().GetName() == "Lobby"; });
      if (Find("Buttons/Play")) Tap("Buttons/Play");
      WaitForScene("Lobby", "Stages/View/Things/Stage");
      Pass(1);
      EXPECT_EQ(Coins(), coins);
      EXPECT_FALSE(FindPopup()) << PopupText();
      m_server.Calm();
    }
  }
}

TEST_F(StartTest, ServicesThatHangHoldAKnownPlayerForSeconds) {
  Play();
  const int coins = Coins();
  m_server.Disturb(services::Trouble::Hang, "/", 10'000);
  Restart();
  // Waiting may be shown only for a while, so one frame with it is remembered to the end.
  bool isTold = false;
  // The network's patience is counted by a real clock, so frames come at their real pace.
  for (int frame = 0; frame < 45 * 50 && !Find("Stages/View/Things/Stage"); ++frame) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    isTold |= world.GetActiveScene().GetName() == "Bootstrap" && Find("Waiting");
  }
  EXPECT_TRUE(isTold);
  ASSERT_EQ(world.GetActiveScene().GetName(), "Lobby");
  Pass(1);
  EXPECT_EQ(Coins(), coins);
  EXPECT_FALSE(FindPopup()) << PopupText();
  m_server.Calm();
}

TEST_F(StartTest, WhatArrivesSlowlyArrivesWhileThePlayerPlays) {
  m_server.Disturb(services::Trouble::Slow, "/lumora/asset_bundles", 100);
  Play();
  // The lobby has been reached although the slow bundles are still on their way.
  EXPECT_TRUE(Game().m_assetController->IsDownloadInProgress());
  m_server.Calm();
}

TEST_F(StartTest, WhatDependsOnNothingIsAskedTogetherAndTheBarNeverMovesBack) {
  WaitForScene("Splash", "Buttons/Play");
  Pass(0.5);
  // The first answer is held back before the tap. If the token is asked for all the same, that
  // request didn't wait for it.
  m_server.Disturb(services::Trouble::Hang, "/tornel");
  m_server.TakeCalls();
  Tap("Buttons/Play");
  std::set<std::string> asked;
  Wait([&] {
    for (auto& call : m_server.TakeCalls()) asked.insert(call.path);
    return asked.contains("/inventory/token");
  });
  EXPECT_FALSE(asked.contains("/refdata/compare_checksums")) << "which needs the answer of the first";
  m_server.Calm();
  float last = 0;
  // The bar isn't there in each frame, so only the frames that have it are compared. That it was
  // seen and moved at all is checked after the loop.
  Wait([&] {
    if (Object* bar = Find("Loader/Bar")) {
      const float value = bar->Get<engine::Slider>()->GetValue();
      EXPECT_GE(value, last);
      last = value;
    }
    return world.GetActiveScene().GetName() == "Lobby";
  });
  EXPECT_GT(last, 0);
}

TEST_F(StartTest, WithoutAFolderToWriteToItSaysWhichAndEnds) {
  // /dev/null is a device and no folder, so nothing can be created below it, whatever rights the
  // tests run with.
  engine::SetHomeFolder("/dev/null/nowhere");
  Wait([&] { return Find("Failure"); });
  Pass(1);
  EXPECT_THAT(Words("Failure/Panel/Reason"), testing::HasSubstr("/dev/null/nowhere"));
  auto lines = log.Take();
  // A second has passed since the failure appeared, and it must have been logged just once.
  EXPECT_EQ(std::ranges::count_if(lines, [](auto& line) { return line.starts_with("error: The game can't start"); }),
            1);
  Tap("Failure/Panel/Quit");
  EXPECT_TRUE(engine::IsQuitRequested());
}

TEST_F(StartTest, WhoCantBeForgottenIsToldWhy) {
  Play();
  Game().DeleteAllUserData();
  // The folder becomes useless between the order to delete and the next frame, so the failure
  // meets a deletion that is already under way.
  engine::SetHomeFolder("/dev/null/nowhere");
  Wait([&] { return Find("Failure"); });
  EXPECT_THAT(Words("Failure/Panel/Reason"), testing::HasSubstr("/dev/null/nowhere"));
}

TEST_F(StartTest, WhoseLoginIsDamagedIsToldBeforeHeBeginsAnew) {
  Play();
  // The login lies in both folders, so both copies are damaged; a good one left over could still
  // serve.
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
    engine::SaveFile(engine::FolderPath(folder) / "VexoAuthCredential.ql2", "damaged");
  Restart();
  EXPECT_THAT(PopupText(), testing::StartsWith("The login on this device is damaged"));
}

TEST_F(StartTest, WhoseLoginCantBeReadNowIsToldWhyAndHasHisGameAfterwards) {
  Play();
  const std::string player = Game().GetUserID();
  // With the server stopped, the 777 coins exist on the device alone. Saving and waiting for the
  // writes puts them on the disk before the restart.
  m_server.Stop();
  Game().m_inventory->Transaction("coins", 777, "test", "test");
  const int coins = Game().m_inventory->QuantityOfItem("coins");
  Game().m_inventory->Save();
  engine::FinishSaving();
  {
    const auto login = [](auto folder) { return engine::FolderPath(folder) / "VexoAuthCredential.ql2"; };
    // Both copies stay unreadable until the end of this block. The login is intact, so the game
    // has to stop and say why instead of beginning a new player.
    const Unreadable away(login(engine::Folder::Private)), copy(login(engine::Folder::Persistent));
    Restart();
    Wait([&] { return Find("Failure"); });
    EXPECT_THAT(Words("Failure/Panel/Reason"),
                testing::HasSubstr("can't read " + login(engine::Folder::Private).string()));
    Pass(5);
  }
  Restart();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  EXPECT_EQ(Game().GetUserID(), player);
  EXPECT_EQ(Game().m_inventory->QuantityOfItem("coins"), coins);
}

TEST_F(StartTest, WhoseItemsCantBeReadNowPlaysOnlyOnceTheyCan) {
  Play();
  m_server.Stop();
  Game().m_inventory->Transaction("coins", 777, "test", "test");
  const int coins = Game().m_inventory->QuantityOfItem("coins");
  // The path depends on the player's ID, so it is fetched while the old game still has it.
  const auto file = FileEncryption::PlayerFilePath(Game().GetUserID(), "Inventory.json");
  Game().ResetToLoginLoadState();
  Frame();
  // The old game's last writes have to be finished before the file is made unreadable, or the
  // coins might be missing from it.
  engine::FinishSaving();
  {
    const Unreadable away(*file);
    EXPECT_THAT(PopupText(), testing::StartsWith("Your saved game can't be read right now."));
  }
  // The file can be read again by now, and OK has to go on from there without another restart.
  FindPopup()->OnOkButtonPressed();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  EXPECT_EQ(Game().m_inventory->QuantityOfItem("coins"), coins);
}

TEST_F(StartTest, WhomTheServicesDontKnowAnyMoreIsToldOnce) {
  Play();
  // Puts an x before each stored secret, so the login on the device no longer matches although it
  // is intact.
  m_server.GetDatabase().Run("UPDATE credentials SET secret = 'x' || secret");
  Restart();
  EXPECT_THAT(PopupText(), testing::StartsWith("The login on this device is damaged, so a new player begins."));
  FindPopup()->OnOkButtonPressed();
  Wait([&] { return !FindPopup(); });
  // The new player's login replaces the refused one, so the next start has nothing to complain
  // about.
  Play();
  Restart();
  WaitForScene("Splash", "Buttons/Play");
  Pass(1);
  EXPECT_FALSE(FindPopup());
}

TEST_F(StartTest, ANewPlayerGetsHisCoinsAlthoughARequestFails) {
  // One failure and two in a row both have to be overcome without a message. Each round ends with
  // a deletion so that the next begins with a new player.
  for (int failures : {1, 2}) {
    m_server.Disturb(services::Trouble::Fail, "/inventory", failures);
    Play();
    EXPECT_GE(Coins(), 12'000) << failures;
    Game().DeleteAllUserData();
    Frame();
    ReadOfDeletion();
  }
}

TEST_F(StartTest, ANewPlayerWithoutAnInventoryIsToldAndTriesAgain) {
  // More failures than the game is willing to sit out, unlike the one or two above.
  m_server.Disturb(services::Trouble::Fail, "/inventory", 100);
  WaitForScene("Splash", "Buttons/Play");
  Pass(0.5);
  Tap("Buttons/Play");
  EXPECT_EQ(PopupText(), "You need a network connection to collect your first coins");
  EXPECT_EQ(world.GetActiveScene().GetName(), "Splash");
  // Whoever asks for the player's record makes it; he has got nothing yet all the same.
  Game().m_inventory->GetItem("player_data")->SetItemTrait("greatest_win", 5);
  // The services have to answer again before OK is pressed, because that starts the next try.
  m_server.Calm();
  FindPopup()->OnOkButtonPressed();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  Pass(0.5);
  EXPECT_GE(Coins(), 12'000);
}

TEST_F(StartTest, WhoseDeviceSavesNothingIsTold) {
  // Nobody writes to a file whose name a folder has, not even on a machine where the tests may do everything.
  auto block = [](const std::string& file) {
    for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
      std::filesystem::create_directories(engine::FolderPath(folder) / (file + ".new"));
  };
  block("VexoAuthCredential.ql2");
  EXPECT_THAT(PopupText(), testing::HasSubstr("each start begins with a new player"));
  // Lets the next start save its login, so that the block can then be repeated with a login
  // already there.
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
    std::filesystem::remove(engine::FolderPath(folder) / "VexoAuthCredential.ql2.new");

  Restart();
  Play();
  block("VexoAuthCredential.ql2");
  Restart();
  Play();
  EXPECT_FALSE(FindPopup()) << "his login lies there already";
  block("room");
  Restart();
  EXPECT_THAT(PopupText(), testing::HasSubstr("What you win while the network is away is lost"));

  m_server.Stop();
  Restart();
  EXPECT_THAT(PopupText(), testing::HasSubstr("What you win while the network is away is lost"));
  // Without services the game would go on to the lobby by itself; the open message has to hold it
  // at Splash.
  Pass(10);
  EXPECT_EQ(world.GetActiveScene().GetName(), "Splash") << "he may read it to its end";
  FindPopup()->OnOkButtonPressed();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
}

TEST_F(StartTest, ANewPlayerWithAFullDiskIsNotSentToLookForANetwork) {
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
    std::filesystem::create_directories(engine::FolderPath(folder) / "room.new");
  m_server.Stop();  // whose disk it is, too
  EXPECT_THAT(PopupText(), testing::HasSubstr("Is the disk full?"));
  // There is nothing to play with neither disk nor services, so OK ends the game.
  FindPopup()->OnOkButtonPressed();
  Wait([] { return engine::IsQuitRequested(); });
}

TEST_F(StartTest, AMessageHoldsAStartWithoutServicesAlsoOnceTheyAreBack) {
  Play();
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent})
    std::filesystem::create_directories(engine::FolderPath(folder) / "room.new");
  m_server.Stop();
  Restart();
  EXPECT_THAT(PopupText(), testing::HasSubstr("is lost when the game ends"));
  // The return of the services while the message is open must not carry the player past it.
  m_server.Start();
  Wait([] { return Game().IsOnlineAndTimeValid(); });
  Pass(3);
  EXPECT_EQ(world.GetActiveScene().GetName(), "Splash");
  FindPopup()->OnOkButtonPressed();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
}

TEST_F(StartTest, NothingIsLoadedForAGuestWhoIsSigningIn) {
  Play();
  Restart();
  WaitForScene("Splash", "Buttons/Connect");
  Pass(0.5);
  m_server.Disturb(services::Trouble::Hang, "/auth/link");
  Tap("Buttons/Connect");
  // Taking the calls also clears them, so each frame looks at new ones only. The wait makes sure
  // that the sign-in is under way before the network goes.
  Wait([&] {
    return std::ranges::any_of(m_server.TakeCalls(), [](auto& call) { return call.path.starts_with("/auth/link"); });
  });
  // The network drops and returns during the sign-in. Its return must not start loading the
  // inventory of the guest, who may be somebody else in a moment.
  engine::HoldNetworkReachable(false);
  Pass(0.5);
  engine::HoldNetworkReachable({});
  m_server.TakeCalls();
  Pass(3);
  for (auto& call : m_server.TakeCalls()) EXPECT_FALSE(call.path.starts_with("/inventory")) << call.path;
  m_server.Calm();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  EXPECT_TRUE(Game().m_authenticator->IsConnectedToFacebook());
}

TEST_F(StartTest, WhoseAccountHasAnotherGameChoosesWhichOneGoesOn) {
  engine::WebFetch order({.url = m_server.Url("/control/social"),
                          .body = R"({"person": "100200300400500"})",
                          .headers = {{"Lumora-Control", "1"}}});
  Wait([&] { return order.IsDone(); });
  Play();
  const std::string owner = Game().GetUserID();
  // Counts in the 777 coins that the next line books.
  const int ownersCoins = Coins() + 777;
  Game().m_inventory->Transaction("coins", 777, "test", "test");
  Game().LinkToFacebook({});
  Wait([] { return Game().m_authenticator->IsConnectedToFacebook(); });
  Pass(3);

  const auto connect = [&] {
    WaitForScene("Splash", "Buttons/Connect");
    Pass(0.5);
    Tap("Buttons/Connect");
  };
  // Own is the game on this device, with 5,000 coins; Other is the one that belongs to the
  // account. The login then hangs for six seconds, and the choice has to survive that.
  const auto choose = [&](const std::string& player) {
    Wait([&] { return Find("Window/Panel/" + player); });
    Pass(10);  // as long as he likes
    world.Pause(true);
    world.Pause(false);  // also when he looks at something else meanwhile
    EXPECT_EQ(Words("Window/Panel/Own/Coins/Amount"), "5,000");
    EXPECT_EQ(Words("Window/Panel/Other/Coins/Amount"), TextHelper::AddThousandsSeperators(ownersCoins));
    m_server.Disturb(services::Trouble::Hang, "/auth/login");
    Tap("Window/Panel/" + player + "/Continue");
    Pass(6);
    m_server.Calm();
    WaitForScene("Lobby", "Stages/View/Things/Stage");
  };
  // On a new phone there is nothing to ask about.
  Game().DeleteAllUserData();
  Frame();
  Frame();
  ReadOfDeletion();
  connect();
  WaitForScene("Lobby", "Stages/View/Things/Stage");
  EXPECT_EQ(Game().GetUserID(), owner);

  Game().DeleteAllUserData();
  Frame();
  Frame();
  ReadOfDeletion();
  Play();
  const std::string guest = Game().GetUserID();
  // Brings the guest to exactly 5,000 coins whatever he started with: from 12,000 it books -7,000.
  Game().m_inventory->Transaction("coins", 5000 - Game().m_inventory->QuantityOfItem("coins"), "test", "test");
  Pass(3);
  Restart();
  connect();
  Wait([&] { return Find("Window/Panel/Own"); });
  Restart();  // whoever ends the game in place of an answer is a guest whom all pages offer to connect
  WaitForScene("Splash", "Buttons/Connect");
  EXPECT_FALSE(Game().IsFacebookConnected());
  connect();
  choose("Own");
  EXPECT_EQ(Game().GetUserID(), guest);
  // Choosing his own game didn't settle the matter for good: connecting again asks again, and this
  // time the account's game is taken.
  Restart();
  connect();
  choose("Other");
  EXPECT_EQ(Game().GetUserID(), owner);
  EXPECT_EQ(Coins(), ownersCoins);
}

TEST_F(StartTest, AVersionThatIsTooOldGetsNoFurtherThanTheStore) {
  std::string opened;
  // Catches the link instead of opening it. The function refers to a local variable, so it is
  // taken out again at the end.
  engine::SetLinkOpener([&](auto& url) { opened = url; });
  WaitForScene("Splash", "Buttons/Play");
  // Set only once Splash is there, since the updates controller belongs to the running game.
  Game().m_updatesController->m_forceUpdateAvailable = true;
  Tap("Buttons/Play");
  EXPECT_EQ(PopupText(), "There is a New Version of the game.");
  FindPopup()->OnOkButtonPressed();
  Pass(1);
  EXPECT_EQ(opened, "market://details?id=com.vexo.lumora");
  EXPECT_EQ(world.GetActiveScene().GetName(), "Splash");
  engine::SetLinkOpener({});
}

TEST_F(StartTest, WhoWasAwayForTenMinutesStartsAnew) {
  Play();
  auto now = engine::DateTime::FromUnix(1'780'000'000);
  // Moves the device clock on and then ends the pause, if there was one. The caller decides by
  // Pause whether the player was away.
  auto comeBackAfter = [&](double seconds) {
    engine::HoldDeviceClock(now = now + engine::TimeSpan::Seconds(seconds));
    world.Pause(false);
    Pass(0.1);
    return FindPopup() != nullptr;
  };
  EXPECT_FALSE(comeBackAfter(5000)) << "it never went away";
  // Being away for 600 seconds is still allowed and 600.5 is too long. A clock that was set back
  // by an hour counts as no absence.
  for (auto [seconds, isTold] : {std::pair{-3600., false}, {600., false}, {600.5, true}}) {
    world.Pause(true);
    EXPECT_EQ(comeBackAfter(seconds), isTold) << seconds;
  }
  engine::HoldDeviceClock({});
  const engine::Handle<LumoraGame> before = &Game();
  FindPopup()->OnOkButtonPressed();
  Wait([&] { return !before; });
}

TEST_F(StartTest, WhoseComputerHasSleptStartsAnew) {
  Play();
  for (auto [seconds, isTold] : {std::pair{599., false}, {601., true}}) {
    // The clock jumps without any frame or pause, as after a sleep, so the next frame finds the
    // gap by itself: 599 seconds are borne, 601 aren't.
    m_now += seconds;
    Pass(0.1);
    EXPECT_EQ(FindPopup() != nullptr, isTold) << seconds;
  }
}

TEST_F(StartTest, WhatSupportGivesBackIsBookedOnce) {
  Play();
  const int coins = Coins();
  // The value comes once as a number and once as text; both have to count, 70 + 30 = 100.
  for (engine::JsonValue value : {engine::JsonValue(70), engine::JsonValue("30")}) {
    auto order = std::make_shared<WebRequest>(m_server.Url("/control/revision"), nullptr);
    order->m_headers["Lumora-Control"] = 1;
    order->m_parameters = {
        {"player", Game().GetUserID()}, {"item_reference", "coins"}, {"value", value}, {"reason", 2}};
    order->sendType = VexoRequestType::POST;
    Game().WebSend(order);
  }
  Pass(1);
  // The second load finds the same revisions and must not add the 100 coins again.
  for (int load = 0; load < 2; ++load) {
    Game().ResetToLoginLoadState();
    Frame();
    Play();
    EXPECT_EQ(Coins(), coins + 100);
  }
}
