// A new player's way from the start of the program over the lobby, the setup screen and a round to its summary, with
// all services running. Prints the longest frames of each screen: what passed until all of it was painted, and what the
// game's own thread worked for it, which tells more while others use the machine, too.
//
//   build/release/benchmarks/bench_walk            with a number, also names each frame that took more milliseconds
//   build/release/benchmarks/bench_walk 100 50     on a disk that takes 50 ms to write what it is told to, as busy ones
//   do
#include <atomic>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <thread>
#include <unistd.h>

#include "FrameTimes.h"
#include "Memory.h"
#include "engine/app/MainLoop.h"
#include "engine/app/Tap.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/platform/Application.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneFile.h"
#include "services/Server.h"

namespace {

int g_flushTime = 0;  // milliseconds
const std::thread::id kGamesThread = std::this_thread::get_id();
std::atomic<int> g_flushes = 0, g_flushesOfGamesThread = 0;

int Flush(long call, int file) {
  ++(std::this_thread::get_id() == kGamesThread ? g_flushesOfGamesThread : g_flushes);
  std::this_thread::sleep_for(std::chrono::milliseconds(g_flushTime));
  return int(syscall(call, file));
}

}  // namespace

// In the place of the system's own, for the database, too.
extern "C" int fsync(int file) { return Flush(SYS_fsync, file); }
extern "C" int fdatasync(int file) { return Flush(SYS_fdatasync, file); }

namespace {

struct Stop {
  const char* scene;
  const char* tap;     // the way on
  float seconds;       // that the screen is looked at first
  float patience = 0;  // for what comes only now and then
};
constexpr Stop kWay[]{{"Splash", "Buttons/Play", 1},
                      {"Lobby", "Collect", 1, 8},
                      {"Lobby", "Dismiss", 1, 8},
                      {"Lobby", "Stages/View/Things/Stage/Tile", 4},
                      {"GameSetup", "Window/Panel/Close", 1, 8},
                      {"GameSetup", "Start/Play", 2},
                      {"GameSummary", "TopBar/Menu", 12}};
// A round may lead into one of these before its summary.
constexpr Stop kBonusGames[]{{"PrizeWheel", "Side/Spin", 0}, {"FiftyFifty", "Left/Blue", 0}};

bool IsThere(engine::World& world, const Stop& stop) {
  if (world.GetActiveScene().GetName() != stop.scene) return false;
  for (auto& root : world.GetActiveScene().GetRoots())
    if (auto* found = engine::FindInScope(*root, stop.tap); found && found->IsRunning()) return true;
  return false;
}

// In a process of their own, as beside the game: their memory isn't its own. They end with this one.
std::string StartServices() {
  int ends[2];
  if (pipe(ends)) return {};
  const bool isChild = fork() == 0;
  if (isChild) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    services::Server server;
    dprintf(ends[1], "%s", server.Url().c_str());
    close(ends[1]);
    while (true) pause();
  }
  close(ends[1]);
  char url[100]{};
  for (ssize_t length = 0, got = 1; got > 0; length += got) got = read(ends[0], url + length, sizeof url - 1 - length);
  close(ends[0]);
  return url;
}

}  // namespace

int main(int count, char** words) {
  const double namedFrom = count > 1 ? std::atof(words[1]) : 1e9;
  engine::SetLogSink([](const engine::LogLine&) {});
  namespace fs = std::filesystem;
  const fs::path home = fs::temp_directory_path() / "lumora-walk";
  fs::remove_all(home);
  fs::create_directories(home);
  setenv("LUMORA_HOME", home.c_str(), 1);
  setenv("LUMORA_SERVICES", StartServices().c_str(), 1);
  if (count > 2) g_flushTime = std::atoi(words[2]);

  engine::TheScreen().width = 1280, engine::TheScreen().height = 720;
  engine::LoadAhead("Bootstrap");
  engine::MainLoop loop({.display = engine::Display::Options{.width = 1280, .height = 720, .loadsAhead = true}});
  auto& world = loop.GetWorld();
  world.LoadScene("Bootstrap");
  std::vector<std::pair<std::string, FrameTimes>> screens;
  bool isSeen = false;
  const auto frame = [&] {
    // Nothing can stutter before there is a picture.
    const std::string scene = isSeen ? world.GetActiveScene().GetName() : "first picture";
    if (screens.empty() || screens.back().first != scene) screens.push_back({scene, {}});
    const auto took = screens.back().second.MeasureInTime([&] { loop.RunFrame(); });
    if (took.passed > namedFrom)
      std::printf("%s, frame %zu: %.1f ms; the game's thread worked %.1f, all %.1f\n", scene.c_str(),
                  screens.back().second.GetCount(), took.passed, took.ownWork, took.work);
    isSeen |= engine::Display::Get()->GetDrawCalls() > 0;
  };
  const auto lookFor = [&](double seconds, const auto& isOver) {
    for (const double end = engine::RealTime() + seconds; engine::RealTime() < end && !isOver();) frame();
  };
  for (auto& stop : kWay) {
    constexpr double kPatience = 180;
    lookFor(stop.patience > 0 ? stop.patience : kPatience, [&] {
      for (auto& game : kBonusGames)
        if (IsThere(world, game)) engine::Tap(loop, game.tap);
      return IsThere(world, stop);
    });
    if (!IsThere(world, stop)) {
      if (stop.patience > 0) continue;
      return std::fprintf(stderr, "%s with its %s didn't come after %s\n", stop.scene, stop.tap,
                          world.GetActiveScene().GetName().c_str()),
             1;
    }
    lookFor(stop.seconds, [] { return false; });
    engine::Tap(loop, stop.tap);
  }
  std::puts("longest frames, ms      passed          the game's thread");
  for (auto& [scene, times] : screens) {
    std::printf("%-16s%8.1f%8.1f", scene.c_str(), times.At(1), times.At(0.999));
    std::printf("%14.1f%8.1f\n", times.GetOwnWork(1), times.GetOwnWork(0.999));
  }
  std::printf("The game's thread waited for the disk %d times, others %d times.\n", g_flushesOfGamesThread.load(),
              g_flushes.load());
  std::printf("memory: up to %.0f MB, %.0f of them pages of program files\n", MemoryOf("VmHWM"), MemoryOf("RssFile"));
  std::puts("Budget: none over 30 ms, the game's thread none over 20, 200 MB.");
  fs::remove_all(home);
}
