// The game. Where there is no screen it takes pictures of what a player would see; a single scene is drawn by
// lumora --scene Gallery --frames 30 --screenshot gallery.png
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/LocalServices.h"
#include "app/Tour.h"
#include "app/game/LocalAttribution.h"
#include "core/device/CasualEnvironment.h"
#include "core/device/VexoSettings.h"
#include "engine/app/Tap.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/OnlyCopy.h"

namespace {

struct Arguments {
  std::string scene = "Bootstrap", screenshot, tour, invitedBy;
  std::vector<std::string> taps;
  int frames = 0, width = 0, height = 0;  // none: as the window was
};

void Explain(std::FILE* to) { std::fputs(engine::ReadResource("help.txt").value_or("").c_str(), to); }

int Refuse(const std::string& why) {
  std::fprintf(stderr, "%s\n", why.c_str());
  Explain(stderr);
  return 2;
}

// None when they can't be obeyed; then that has been said.
std::optional<Arguments> ReadArguments(int count, char** words) {
  Arguments arguments;
  const std::map<std::string, std::string*, std::less<>> texts{{"--invited-by", &arguments.invitedBy},
                                                               {"--scene", &arguments.scene},
                                                               {"--screenshot", &arguments.screenshot},
                                                               {"--tour", &arguments.tour}};
  const auto refuse = [](const std::string& why) { return Refuse(why), std::nullopt; };
  for (int i = 1; i < count; i += 2) {
    const std::string name = words[i], value = i + 1 < count ? words[i + 1] : "";
    const auto text = texts.find(name);
    if (text == texts.end() && name != "--tap" && name != "--frames" && name != "--size")
      return refuse("There is no " + name);
    if (value.empty()) return refuse(name + " needs a value");
    if (text != texts.end()) {
      *text->second = value;
    } else if (name == "--tap") {
      arguments.taps.push_back(value);
    } else if (name == "--frames") {
      arguments.frames = engine::ReadNumber<int>(value).value_or(0);
      if (arguments.frames < 1) return refuse("This is no number of frames: " + value);
    } else if (std::sscanf(value.c_str(), "%dx%d", &arguments.width, &arguments.height) != 2 || arguments.width < 16 ||
               arguments.height < 16) {
      return refuse("This is no size: " + value);
    }
  }
  return arguments;
}

// Another game runs already: its window comes forward, or the player is told. None when it has ended meanwhile.
std::optional<int> SendToFirst(engine::OnlyCopy& copy, bool hasScreen) {
  if (hasScreen && copy.CallFirst()) return 0;
  if (copy.IsFirst()) return {};
  std::fputs("Lumora is running already.\n", stderr);
  if (hasScreen) engine::Display::Say("Lumora", "Lumora is running already.");
  return 1;
}

// As --size wants it, or as the player left it.
engine::Window FindWindow(const Arguments& arguments, const std::optional<engine::Desk>& desk) {
  if (arguments.width) return {arguments.width, arguments.height};
  return desk ? engine::RecallWindow(*desk) : engine::Window();
}

// Taps what it is told, and keeps what is seen in the end.
int PlayFrames(engine::MainLoop& loop, const Arguments& arguments, bool isGame) {
  bool hasPicture = false;
  auto run = [&](int frames) {
    for (int frame = 0; frame < frames; ++frame) {
      loop.RunFrame();
      if (!hasPicture && loop.GetDisplay()->GetDrawCalls() > 0) {
        hasPicture = true;
        std::puts("There is a picture.");  // for whoever measures how long that takes
        std::fflush(stdout);
      }
      loop.WaitForFrame();
    }
  };
  const int frames = std::max(arguments.frames, 2);
  run(frames);
  if (loop.GetWorld().GetActiveScene().GetRoots().empty()) return 1;  // its file is damaged, and says where
  for (auto& name : arguments.taps) {
    const double patience = engine::RealTime() + (isGame ? 30 : 0);
    if (!engine::IsInSight(loop, name)) {
      while (!engine::IsInSight(loop, name) && engine::RealTime() < patience) run(1);
      run(frames);
    }
    if (!engine::Tap(loop, name)) return Refuse("There is no " + name + " to tap");
    run(frames);
  }
  if (!arguments.screenshot.empty()) {
    engine::SaveFile(arguments.screenshot, engine::EncodePng(engine::TakePicture(*loop.GetDisplay())));
  } else {
    engine::PaintWhole(*loop.GetDisplay());
    loop.GetDisplay()->Finish();
  }
  return 0;
}

}  // namespace

int main(int count, char** words) {
  if (std::find(words + 1, words + count, std::string_view("--help")) != words + count) return Explain(stdout), 0;
  auto read = ReadArguments(count, words);
  if (!read) return 2;
  Arguments& arguments = *read;

  std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });  // a closed terminal is a closed window: all is saved
  std::signal(SIGPIPE, [](int) {});                       // who reads what the game tells may go before it ends
  std::optional<engine::Desk> desk;                       // where there is a window
  try {
    engine::SetProduct({.version = VexoSettings::BuildVersion()});
    desk = engine::Desk::Find();
    if (arguments.screenshot.empty() && arguments.tour.empty() && !arguments.frames && !desk) {
      arguments.tour = "build/pictures";
      std::printf("There is no screen here, so pictures of the game go to %s\n", arguments.tour.c_str());
      std::fflush(stdout);
    }
    const bool isTour = !arguments.tour.empty(), pictured = !arguments.screenshot.empty() || isTour;
    if (pictured) desk.reset();
    std::optional<TourHome> home;
    if (isTour) home.emplace(arguments.tour);
    const bool isGame = arguments.scene == "Bootstrap";  // and no single scene, which plays no game
    // Two games of one player would each save over what the other has won.
    std::optional<engine::OnlyCopy> copy;
    if (isGame)
      engine::Guard("settings", [&] { copy.emplace(engine::FolderPath(engine::Folder::Settings) / "running"); });
    if (copy && !copy->IsFirst())
      if (const auto result = SendToFirst(*copy, desk.has_value())) return *result;
    const auto shipped = VexoEnvironment::LoadCurrent();
    LocalServices services(shipped ? shipped->networkStatusURL : "");
    const engine::Window window = FindWindow(arguments, desk);
    ExpectWindow(window, desk);
    engine::LoadAhead(arguments.scene);  // for that size, while the window opens
    engine::MainLoop loop({.display = engine::Display::Options{.visible = !pictured,
                                                               .width = window.width,
                                                               .height = window.height,
                                                               .state = window.state,
                                                               .title = "Lumora",
                                                               .icon = "icon.png",
                                                               .loadsAhead = true},
                           .heldFrameTime = pictured && !isGame ? 1 / 60.f : 0,  // the services take their time
                           .copy = copy ? &*copy : nullptr});
    services.Find();
    if (const auto environment = VexoEnvironment::LoadCurrent())
      UseLocalAttribution(environment->referralURL + "/install", arguments.invitedBy);
    if (!loop.GetWorld().LoadScene(arguments.scene)) return Refuse("There is no scene " + arguments.scene);
    if (isTour) return TakeTour(loop, arguments.tour) ? 0 : 1;
    if (!arguments.frames && !pictured) {
      loop.Run();
      if (!arguments.width) engine::RememberWindow(loop.GetDisplay()->GetState());
      return 0;
    }
    return PlayFrames(loop, arguments, isGame);
  } catch (const std::exception& error) {
    engine::LogError("{}", error.what());
    if (desk) engine::Display::Say("Lumora", error.what());
    return 1;
  }
}
