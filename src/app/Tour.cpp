/*
 * Plays through the game by itself and saves pictures of its screens. TakeTour hands the rows of
 * kStops in order to one Walk, which waits for the screen, lets it settle, takes a picture if the
 * row names one, and taps what leads to the next row. The walk remembers the last stop it
 * completed, so that it can repeat that tap after a detour. The first stop that fails ends the
 * tour. TourHome provides a temporary home and a log file, and has to exist before the game reads
 * its environment.
 */
#include "app/Tour.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/app/Tap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/ui/Input.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/PrizeMail.h"
#include "events/collections/CollectionEvents.h"
#include "ui/popups/PopupView.h"

namespace {

// What he has got together in these days.
constexpr int kLevel = 10;
// These are the amounts he shall end up with, not amounts to add.
constexpr std::pair<const char*, int> kBelongings[]{{"coins", 168'500},
                                                    {"tokens", 85},
                                                    {"gacha_ticket", 2},
                                                    {"vip_points", 120},
                                                    // daubers
                                                    {"parrot", 9},
                                                    {"crab", 4},
                                                    {"turtle", 2},
                                                    {"dolphin", 1},
                                                    {"clover", 6},
                                                    {"rose", 2},
                                                    {"moon", 1},
                                                    {"unicorn", 3},
                                                    // treasures of the first stages
                                                    {"coconut_cove_common", 10},
                                                    {"coconut_cove_uncommon", 7},
                                                    {"coconut_cove_rare", 4},
                                                    {"coconut_cove_epic", 1},
                                                    {"castle_dream_common", 6},
                                                    {"castle_dream_uncommon", 2},
                                                    {"magma_peak_common", 8},
                                                    {"magma_peak_uncommon", 5},
                                                    {"coral_kingdom_common", 7},
                                                    {"coral_kingdom_rare", 2},
                                                    {"aurora_bay_common", 5}};

// Called through the arrive pointer of the first Lobby stop, when that screen is there and before
// its waiting time begins.
void SettleIn() {
  auto& game = *LumoraGame::Get();
  // Transaction takes a difference, so what he already has is subtracted first. With 100 coins in
  // hand and 168,500 wanted, it books 168,400; with more than wanted, the difference is negative.
  const auto own = [&](const std::string& item, int quantity) {
    game.m_inventory->Transaction(item, quantity - game.m_inventory->QuantityOfItem(item), "tour", "tour");
  };
  own("xp", int(ExpUtils::TotalExpForLevel(kLevel + 1)) - 500);  // the round brings the next level
  for (auto& [item, quantity] : kBelongings) own(item, quantity);
  game.m_leaderboardController->SendPrize({{"Vexo"},
                                           {"Leaderboard Prize"},
                                           {"{0} Leaderboard prize!", {"Castle Dream"}},
                                           {.qty = 4000, .item = "coins", .src = "castle_dream|daily|0"},
                                           false,
                                           2});
  // Each active event has its own item, named after its reference. With no active event nothing is
  // booked.
  for (auto& event : game.m_collectionEvents->GetActiveEvents()) own(event->m_reference + "_point_unmerged", 1700);
}

// The rows of kStops fill this by position, so a new field belongs at the end, with a default. In
// {"Lobby", kStage, 3, "", "Bottom/Inbox", 1, false, true} the game gets 3 seconds, no picture is
// taken, the inbox is tapped, the speed is 1, and popups are closed first.
struct Stop {
  std::string scene;
  std::string object;         // is there once the screen is ready
  float seconds;              // of the game's time that everything on it may take to arrive
  std::string picture;        // what the screen is called
  std::string tap;            // the way on
  float speed = 1;            // of the game's time until then: nobody wants to sit through a whole round
  bool isFirstVisit = false;  // comes only now and then, and at once
  bool isClear = false;       // what opens over it by itself is closed before its picture
  void (*arrive)() = nullptr;
};

// Must stay above kStops, which copies it while it is being initialised.
const std::string kStage = "Stages/View/Things/Stage";
// The order is the route: each row expects to be reached by the tap of the row before. A row with
// an empty tap leaves the screen as it is, and the next row waits for what comes by itself or
// looks at the same screen again.
const Stop kStops[]{
    {"Splash", "Buttons/Play", 1, "start", "Buttons/Connect"},
    {"Splash", "Loader/Bar", 0.3f, "splash", ""},
    {"Lobby", kStage, 1.5f, "", "", 1, false, false, &SettleIn},
    {"Lobby", "Collect", 0.5f, "daily", "Collect", 1, true},
    {"Lobby", kStage, 3, "", "Bottom/Inbox", 1, false, true},
    {"Inbox", "TopBar/Back", 2, "inbox", ""},
    {"Inbox", "Collect", 0, "", "Collect", 1, true},
    {"Inbox", "TopBar/Back", 1, "", "TopBar/Back", 1, false, true},
    {"Lobby", kStage, 1.8f, "lobby", "Featured/View", 1, false, true},
    {"CollectionEvent", "Add", 2, "", "Add"},
    {"CollectionEvent", "Add", 3, "event", "TopBar/Back", 1, false, true},
    {"Lobby", kStage, 2, "", "Bottom/Boxes"},
    {"Lobby", "Halves/Left/Pull", 1, "", "Halves/Left/Pull"},
    {"Lobby", "Opening/Hand", 0.5f, "", "Opening"},
    {"Lobby", "Opening/Hand", 0.5f, "box", "Opening/Skip"},
    {"Lobby", "Summary/Collect", 1, "", "Summary/Collect"},
    {"Lobby", "TopBar/Back", 1, "", "TopBar/Back"},
    {"Lobby", kStage, 2, "", kStage + "/Tile"},
    {"GameSetup", "Setup", 2, "", ""},
    {"GameSetup", "Window/Panel/Caption", 0, "help", "Window/Panel/Close", 1, true},
    {"GameSetup", "Setup", 1, "", "Cards/Auto"},
    {"GameSetup", "Setup", 1, "setup", "Start/Play"},
    {"Game", "Cards", 43, "round", "", 4},
    {"GameSummary", "Continue", 4, "level", "Continue", 8},
    {"GameSummary", "Scene", 1, "summary", "", 1, false, true},
};
// A round may lead into one of these before its summary.
const Stop kBonusGames[]{{"PrizeWheel", "Side/Spin", 0, "", "Side/Spin"},
                         {"FiftyFifty", "Left/Blue", 0, "", "Left/Blue"}};
// Real time, whatever the game's speed, and counted anew for each call of Reach.
constexpr double kPatience = 60;  // seconds for a screen to come

class Walk {
 public:
  Walk(engine::MainLoop& loop, const std::filesystem::path& folder) : m_loop(loop), m_folder(folder) {}
  bool Visit(const Stop& stop);

 private:
  // Runs frames until the time is up, the condition holds or the game is asked to quit. The
  // condition is tested before each frame, so none runs if it holds at once. The caller isn't told
  // which of the three ended it and has to check for itself.
  template <class Condition>
  void RunUntil(double seconds, Condition isOver) {
    for (const double end = engine::RealTime() + seconds;
         engine::RealTime() < end && !isOver() && !engine::IsQuitRequested();) {
      m_loop.RunFrame();
      m_loop.WaitForFrame();  // the services want their share of the machine, too
    }
  }
  void Run(double seconds) {
    RunUntil(seconds, [] { return false; });
  }
  const std::string& Scene() const { return m_loop.GetWorld().GetActiveScene().GetName(); }
  bool IsThere(const Stop& stop) { return Scene() == stop.scene && engine::IsInSight(m_loop, stop.object); }
  // Looks at the scene's name alone. A popup over a known scene doesn't count as a detour, only a
  // scene that is in neither table does.
  bool IsOnTheWay() const {
    const auto isHere = [this](auto& stop) { return stop.scene == Scene(); };
    return std::ranges::any_of(kStops, isHere) || std::ranges::any_of(kBonusGames, isHere);
  }
  bool Reach(const Stop& stop);
  void LookAround(const Stop& stop);
  void TakePicture(const std::string& name);

  engine::MainLoop& m_loop;
  const std::filesystem::path m_folder;
  // Points into kStops, which outlives the walk. Null before the first stop is done and after
  // Visit has found itself on a strange screen.
  const Stop* m_last = nullptr;
};

// Some screens open by themselves, such as that of a new event. He goes back from there, and taps again what led on.
bool Walk::Reach(const Stop& stop) {
  // Set once the back key was pressed on a strange screen, so that the last tap is repeated only
  // after a detour and not while a slow screen is still loading.
  bool isAstray = false;
  // This condition also acts: on each pass it may tap, close a popup or press back before it says
  // whether the stop is reached.
  RunUntil(kPatience, [&] {
    for (auto& game : kBonusGames)
      if (IsThere(game)) engine::Tap(m_loop, game.tap);
    // Such as prizes that he sees before he leaves.
    const bool isLeaving = m_last && m_last->scene == Scene() && stop.scene != Scene();
    // Only while he is still in the scene of the last stop and the next one lies elsewhere. Within
    // the same scene a popup stays, as it may be the very thing the next stop waits for.
    if (auto* popup = isLeaving ? PopupView::GetFrontMostPopup() : nullptr) popup->ClosePopup();
    if (!IsOnTheWay() && engine::IsInSight(m_loop, "TopBar/Back")) {
      isAstray = true;
      engine::Input::Get().KeyDown(engine::Key::Back);
    } else if (isAstray && m_last && !m_last->tap.empty() && IsThere(*m_last)) {
      // Cleared before the tap, so that one detour leads to one repeated tap. The screen first
      // gets its usual time to settle again, which counts against the patience of this call.
      isAstray = false;
      Run(m_last->seconds);
      engine::Tap(m_loop, m_last->tap);
    }
    return IsThere(stop);
  });
  // Asked again because running out of time or a request to quit ends the loop as well.
  if (IsThere(stop)) return true;
  if (engine::IsQuitRequested()) return false;
  std::fprintf(stderr, "The screen %s with its %s didn't come. This is %s.\n", stop.scene.c_str(), stop.object.c_str(),
               Scene().c_str());
  return false;
}

void Walk::LookAround(const Stop& stop) {
  // RunUntil counts real seconds, so the game's time is divided by the speed: the round's 43
  // seconds at speed 4 take 10.75.
  Run(stop.seconds / stop.speed);
  m_loop.GetWorld().SetTimeScale(1);
  if (stop.speed > 1) Run(0.5);  // what has just begun goes on at its own pace
  // Closes popups until none has been found for stop.seconds. Each closed one starts that span
  // afresh, since another may follow it.
  for (double cleared = engine::RealTime();
       stop.isClear && engine::RealTime() < cleared + stop.seconds && !engine::IsQuitRequested();) {
    Run(0.1);
    auto* popup = PopupView::GetFrontMostPopup();
    if (!popup) continue;
    popup->ClosePopup();
    cleared = engine::RealTime();
  }
}

void Walk::TakePicture(const std::string& name) {
  const std::string file = name + ".png";
  engine::SaveFile(m_folder / file, engine::EncodePng(engine::TakePicture(*m_loop.GetDisplay())));
  std::puts(file.c_str());
  // Lets a reader of a piped output learn of each picture at once and not only at the end.
  std::fflush(stdout);
}

bool Walk::Visit(const Stop& stop) {
  // Set before Reach, so the wait for the screen already runs at this speed. LookAround puts it
  // back to 1.
  m_loop.GetWorld().SetTimeScale(stop.speed);
  // Such a stop must be there at this very moment. If it isn't, it is skipped as a success, and
  // m_last stays with the stop before.
  if (stop.isFirstVisit && !IsThere(stop)) return true;
  if (!Reach(stop)) return false;
  if (stop.arrive) stop.arrive();
  LookAround(stop);
  // A screen may have opened by itself during the wait. Without m_last, Reach only goes back and
  // repeats no tap, because this stop's own tap hasn't happened yet. The screen then gets its full
  // time again, but arrive isn't called twice.
  while (!IsOnTheWay()) {
    m_last = nullptr;
    if (!Reach(stop)) return false;
    LookAround(stop);
  }
  if (!stop.picture.empty()) TakePicture(stop.picture);
  // Stored before the tap, so that the next Reach can repeat it if it led astray.
  m_last = &stop;
  if (stop.tap.empty() || engine::Tap(m_loop, stop.tap)) return true;
  std::fprintf(stderr, "There is no %s to tap on the screen %s\n", stop.tap.c_str(), Scene().c_str());
  return false;
}

}  // namespace

static std::filesystem::path MakeHome() {
  std::string name = std::filesystem::temp_directory_path() / "lumora-tour-XXXXXX";
  // mkdtemp writes the real name over the X's in place, so name is the finished path afterwards.
  if (!mkdtemp(name.data())) throw engine::FileError("There is no place for the tour's player: " + name);
  return name;
}

TourHome::TourHome(const std::filesystem::path& pictures) : m_folder(MakeHome()) {
  std::filesystem::create_directories(pictures);
  // Replaces a value that is already set, while the line below keeps an existing address.
  setenv("LUMORA_HOME", m_folder.c_str(), true);           // for the services, too
  setenv("LUMORA_SERVICES", "http://127.0.0.1:0", false);  // any free port: of services that know this player alone
  // When the log can't be opened, the tour goes on and the log sink stays as it was.
  m_log = std::fopen((pictures / "tour-log.txt").c_str(), "w");
  if (m_log)
    engine::SetLogSink([log = m_log](const engine::LogLine& line) { std::fprintf(log, "%s\n", line.text.c_str()); });
}

TourHome::~TourHome() {
  // The sink holds the bare file pointer, so it has to go before the file is closed.
  engine::SetLogSink({});
  if (m_log) std::fclose(m_log);
  // With an error code remove_all reports a failure without throwing, which a destructor must not
  // do.
  std::error_code ignored;
  std::filesystem::remove_all(m_folder, ignored);
}

bool TakeTour(engine::MainLoop& loop, const std::filesystem::path& folder) {
  Walk walk(loop, folder);
  // all_of stops at the first stop that fails, so later ones are never tried from a wrong screen.
  return std::ranges::all_of(kStops, [&](auto& stop) { return walk.Visit(stop); });
}
