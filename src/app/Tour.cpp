#include "app/Tour.h"

#include <cstdio>
#include <netinet/in.h>
#include <string>
#include <sys/socket.h>
#include <unistd.h>

#include "core/LumoraGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/levels/ExpUtils.h"
#include "engine/app/Tap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/PrizeMail.h"
#include "events/collections/CollectionEvents.h"
#include "ui/popups/PopupView.h"

namespace {

// What he has got together in these days.
constexpr int kLevel = 10;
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

void SettleIn() {
  auto& game = *LumoraGame::Get();
  const auto own = [&](const std::string& item, int quantity) {
    game.m_inventory->Transaction(item, quantity - game.m_inventory->QuantityOfItem(item), "tour", "tour");
  };
  own("xp", int(ExpUtils::TotalExpForLevel(kLevel + 1)) - 500);  // the round brings the next level
  for (auto& [item, quantity] : kBelongings) own(item, quantity);
  game.m_leaderboardController->SendPrize({{"Vexo"},
                                           {"Leaderboard Prize"},
                                           {"{0} Leaderboard prize!", {"Castle Dream"}},
                                           {.qty = 4000, .item = "coins", .src = "tour"}});
  for (auto& event : game.m_collectionEvents->GetActiveEvents()) own(event->m_reference + "_point_unmerged", 1700);
}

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

const std::string kStage = "Stages/View/Things/Stage";
const Stop kStops[]{
    {"Splash", "Buttons/Play", 1, "start", "Buttons/Connect"},
    {"Splash", "Loader/Bar", 0.3f, "splash", ""},
    {"Lobby", kStage, 1.5f, "", "", 1, false, false, &SettleIn},
    {"Lobby", "Collect", 0.5f, "daily", "Collect", 1, true},
    {"Lobby", kStage, 3, "", "Bottom/Inbox", 1, false, true},
    {"Inbox", "TopBar/Back", 2, "inbox", ""},
    {"Inbox", "Collect", 0, "", "Collect", 1, true},
    {"Inbox", "TopBar/Back", 1, "", "TopBar/Back", 1, false, true},
    {"Lobby", kStage, 1.8f, "lobby", "Event/Button", 1, false, true},
    {"CollectionEvent", "Add", 2, "", "Add"},
    {"CollectionEvent", "Add", 3, "event", "TopBar/Back", 1, false, true},
    {"Lobby", kStage, 2, "", "Bottom/Boxes"},
    {"Lobby", "Box/Pull", 1, "", "Box/Pull"},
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
constexpr double kPatience = 60;  // seconds for a screen to come

bool IsThere(engine::MainLoop& loop, const Stop& stop) {
  return loop.GetWorld().GetActiveScene().GetName() == stop.scene && engine::IsInSight(loop, stop.object);
}

}  // namespace

// Of services that know this player alone; somebody else's may end with his game.
static std::string FindFreeAddress() {
  const int place = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  socklen_t length = sizeof address;
  const bool isFound = bind(place, reinterpret_cast<sockaddr*>(&address), length) == 0 &&
                       getsockname(place, reinterpret_cast<sockaddr*>(&address), &length) == 0;
  close(place);
  return isFound ? "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) : "";
}

TourHome::TourHome(const std::filesystem::path& pictures) : m_folder(std::filesystem::absolute(pictures) / "player") {
  std::filesystem::remove_all(m_folder);
  std::filesystem::create_directories(m_folder);
  setenv("LUMORA_HOME", m_folder.c_str(), true);  // for the services, too
  setenv("LUMORA_SERVICES", FindFreeAddress().c_str(), false);
  m_log = std::fopen((pictures / "log.txt").c_str(), "w");
  if (m_log)
    engine::SetLogSink([log = m_log](const engine::LogLine& line) { std::fprintf(log, "%s\n", line.text.c_str()); });
}

TourHome::~TourHome() {
  engine::SetLogSink({});
  if (m_log) std::fclose(m_log);
  std::error_code ignored;
  std::filesystem::remove_all(m_folder, ignored);
}

bool TakeTour(engine::MainLoop& loop, const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  const auto runFor = [&](double seconds, const auto& isOver) {
    for (const double end = engine::RealTime() + seconds;
         engine::RealTime() < end && !isOver() && !engine::IsQuitRequested();) {
      loop.RunFrame();
      loop.WaitForFrame();  // the services want their share of the machine, too
    }
  };
  for (auto& stop : kStops) {
    loop.GetWorld().SetTimeScale(stop.speed);
    if (stop.isFirstVisit && !IsThere(loop, stop)) continue;
    runFor(kPatience, [&] {
      for (auto& game : kBonusGames)
        if (IsThere(loop, game)) engine::Tap(loop, game.tap);
      return IsThere(loop, stop);
    });
    if (!IsThere(loop, stop)) {
      std::fprintf(stderr, "The screen %s with its %s didn't come\n", stop.scene.c_str(), stop.object.c_str());
      return false;
    }
    if (stop.arrive) stop.arrive();
    runFor(stop.seconds / stop.speed, [] { return false; });
    loop.GetWorld().SetTimeScale(1);
    if (stop.speed > 1) runFor(0.5, [] { return false; });  // what has just begun goes on at its own pace
    for (double cleared = engine::RealTime(); stop.isClear && engine::RealTime() < cleared + stop.seconds;) {
      runFor(0.1, [] { return false; });
      auto* popup = PopupView::GetFrontMostPopup();
      if (!popup) continue;
      popup->ClosePopup();
      cleared = engine::RealTime();
    }
    if (!stop.picture.empty()) {
      const std::string file = stop.picture + ".png";
      engine::SaveFile(folder / file, engine::EncodePng(engine::TakePicture(*loop.GetDisplay())));
      std::puts(file.c_str());
      std::fflush(stdout);
    }
    if (!stop.tap.empty() && !engine::Tap(loop, stop.tap)) return false;
  }
  return true;
}
