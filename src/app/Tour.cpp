#include "app/Tour.h"

#include <string>

#include "engine/app/Tap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "ui/popups/PopupView.h"

namespace {

struct Stop {
  std::string scene;
  std::string object;         // is there once the screen is ready
  float seconds;              // that everything on it may take to arrive
  std::string picture;        // what the screen is called
  std::string tap;            // the way on
  float speed = 1;            // of the game's time until the screen comes: nobody wants to sit through a whole round
  bool isFirstVisit = false;  // comes only now and then, and at once
  bool isClear = false;       // what opens over it by itself is closed before its picture
};

const Stop kStops[]{
    {"Splash", "Buttons/Play", 1, "start", "Buttons/Play"},
    {"Splash", "Loader/Bar", 0.3f, "splash", ""},
    {"Lobby", "Stages/View/Things/Stage", 1.5f, "", ""},
    {"Lobby", "Collect", 0.5f, "daily", "Collect", 1, true},
    {"Lobby", "Stages/View/Things/Stage", 3, "", "Bottom/Inbox", 1, false, true},
    {"Inbox", "TopBar/Back", 2, "inbox", ""},
    {"Inbox", "Collect", 0, "", "Collect", 1, true},
    {"Inbox", "TopBar/Back", 1, "", "TopBar/Back"},
    {"Lobby", "Stages/View/Things/Stage", 3, "lobby", "Stages/View/Things/Stage/Tile", 1, false, true},
    {"GameSetup", "Setup", 2, "", ""},
    {"GameSetup", "Window/Panel/Caption", 0, "help", "Window/Panel/Close", 1, true},
    {"GameSetup", "Setup", 1, "setup", "Start/Play"},
    {"Game", "Cards", 25, "round", ""},
    {"GameSummary", "Scene", 9, "summary", "", 8},
};
// A round may lead into one of these before its summary.
const Stop kBonusGames[]{{"PrizeWheel", "Side/Spin", 0, "", "Side/Spin"},
                         {"FiftyFifty", "Left/Blue", 0, "", "Left/Blue"}};
constexpr double kPatience = 60;  // seconds for a screen to come

bool IsThere(engine::MainLoop& loop, const Stop& stop) {
  return loop.GetWorld().GetActiveScene().GetName() == stop.scene && engine::IsInSight(loop, stop.object);
}

}  // namespace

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
    loop.GetWorld().SetTimeScale(1);
    if (!IsThere(loop, stop))
      return engine::LogError("The screen {} with its {} didn't come", stop.scene, stop.object), false;
    runFor(stop.seconds, [] { return false; });
    for (double cleared = engine::RealTime(); stop.isClear && engine::RealTime() < cleared + stop.seconds;) {
      runFor(0.1, [] { return false; });
      auto* popup = PopupView::GetFrontMostPopup();
      if (!popup) continue;
      popup->ClosePopup();
      cleared = engine::RealTime();
    }
    if (!stop.picture.empty())
      engine::SaveFile(folder / (stop.picture + ".png"), engine::EncodePng(engine::TakePicture(*loop.GetDisplay())));
    if (!stop.tap.empty() && !engine::Tap(loop, stop.tap)) return false;
  }
  return true;
}
