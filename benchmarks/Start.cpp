// How long players wait: from the command to the first picture, and from the splash screen to a lobby that takes
// clicks. And how long the slowest frames take while they scroll there.
//
// Run it beside a built game: ninja lumora bench_start && benchmarks/bench_start
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <filesystem>

#include "FrameTimes.h"
#include "core/LumoraGame.h"
#include "engine/app/MainLoop.h"
#include "engine/app/Tap.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Input.h"
#include "services/ReferenceTables.h"
#include "services/Server.h"
#include "ui/popups/PopupView.h"

namespace {

namespace fs = std::filesystem;

// As large as a lobby gets: 40 stages and 12 events with icons.
void FillLobby(services::Server& server) {
  // Writes the fields of one row, by table and reference, into the server's database.
  const auto change = [&](const char* table, const std::string& reference, const engine::JsonValue& fields) {
    services::ReferenceTables::Change(server.GetDatabase(), table, reference, fields);
  };
  const std::string looks[]{"coconut_cove", "castle_dream", "magma_peak", "aurora_bay"};
  const std::string icons[]{"icons/fire", "icons/crown", "icons/gem-stone", "icons/rocket"};
  // Adds 35 stages, and the loop below 9 events; the totals of 40 and 12 count on 5 and 3 that are
  // there already. Stage 39 gets order 49, unlocks at level 19 and looks like the last of the
  // four.
  for (int stage = 5; stage < 40; ++stage) {
    change("Stages_2_1", "stage" + std::to_string(stage),
           {{"name", "Stage " + std::to_string(stage)},
            {"displayOrder", 10 + stage},
            {"unlockLevel", stage / 2},
            {"mode", "royal"},
            {"assetDataRef", looks[stage % 4]},
            {"powerupMachine", "three_reels"},
            {"jackpots", {"minor", "major", "grand"}}});
  }
  for (int event = 3; event < 12; ++event) {
    const std::string name = "event" + std::to_string(event);
    change("HudIcons_2_1", name,
           {{"IconType", "Sprite"}, {"IconPath", icons[event % 4]}, {"IconLocations", {0}}, {"ShowsTimer", true}});
    // The feature finds its icon by the reference, so both rows must bear the same name.
    change("LobbyFeatures_2_4", name, {{"schedule", "weekly"}, {"hudIconReference", name}});
  }
}

// A player of our own, and services that are there already.
struct Surroundings {
  // Clears what a run that was cut short may have left, so that each run begins with a new player.
  // The server is a member and runs before this body asks for its address. Both variables must be
  // set before a game starts: the one in this process and the one that FirstPicture launches,
  // which inherits them.
  Surroundings() : home(fs::temp_directory_path() / "lumora-bench") {
    fs::remove_all(home);
    fs::create_directories(home);
    setenv("LUMORA_HOME", home.c_str(), 1);
    setenv("LUMORA_SERVICES", server.Url().c_str(), 1);
    FillLobby(server);
  }
  ~Surroundings() { fs::remove_all(home); }
  fs::path home;
  services::Server server;
};
Surroundings& Around() {
  // Made by whichever benchmark comes first and shared by the others until the program ends, so
  // each calls Around before it starts a game.
  static Surroundings surroundings;
  return surroundings;
}

void FirstPicture(benchmark::State& state) {
  Around();
  // From build/release/benchmarks/bench_start this leads to build/release/src/lumora, whatever
  // directory the command was given in.
  const auto game = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "src/lumora";
  const std::string command = game.string() + " --size 1280x720 --frames 60";
  for (auto _ : state) {
    const double begin = engine::RealTime();
    std::FILE* out = popen(command.c_str(), "r");
    // Zeroed, so that it's still empty after a game that printed nothing, which the check below
    // takes for a failure.
    char line[100]{};
    while (std::fgets(line, sizeof line, out) && !std::string_view(line).starts_with("There is a picture")) {
    }
    // Taken before pclose, which waits until the whole program has ended.
    state.SetIterationTime(engine::RealTime() - begin);
    if (pclose(out) || !*line) return state.SkipWithError("the game didn't run");
  }
  state.SetLabel("budget 300 ms");
}
// The time is set by hand because only a part of each pass counts, here up to the line about the
// picture.
BENCHMARK(FirstPicture)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

// True only if the scene is the active one and the object is running in it; one that exists but
// doesn't run yet isn't enough.
bool IsThere(engine::World& world, const std::string& scene, const std::string& object) {
  if (world.GetActiveScene().GetName() != scene) return false;
  for (auto& root : world.GetActiveScene().GetRoots())
    if (auto* found = engine::FindInScope(*root, object); found && found->IsRunning()) return true;
  return false;
}

// A window nobody sees, of the size FirstPicture asks for. ScrollLobby's pointer positions rely on
// it: 640, 360 is the middle.
engine::MainLoop::Options Unseen(float heldFrameTime = 0) {
  return {.display = engine::Display::Options{.visible = false, .width = 1280, .height = 720, .loadsAhead = true},
          .heldFrameTime = heldFrameTime};
}

// Answers how many seconds it took.
double OpenLobby(engine::MainLoop& loop) {
  while (!IsThere(loop.GetWorld(), "Splash", "Buttons/Play")) loop.RunFrame();
  // The clock starts when the button can be tapped, so the way to the splash screen doesn't count.
  const double begin = engine::RealTime();
  engine::Tap(loop, "Buttons/Play");
  while (!IsThere(loop.GetWorld(), "Lobby", "Stages/View/Things/Stage/Tile")) loop.RunFrame();
  return engine::RealTime() - begin;
}

void SplashToLobby(benchmark::State& state) {
  Around();
  engine::MainLoop loop(Unseen());
  loop.GetWorld().LoadScene("Bootstrap");
  for (auto _ : state) {
    state.SetIterationTime(OpenLobby(loop));
    // Goes back for the next pass after the time is set, so this costs the result nothing.
    // OpenLobby then waits for the splash screen again. Only the first pass comes from Bootstrap.
    LumoraGame::Get()->ResetToLoginLoadState();
    loop.RunFrame();
  }
  state.SetLabel("40 stages, 12 events; budget 1,000 ms");
}
BENCHMARK(SplashToLobby)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

// From one end to the other and back, again and again.
void ScrollLobby(benchmark::State& state) {
  Around();
  engine::MainLoop loop(Unseen(1 / 60.f));
  loop.GetWorld().LoadScene("Bootstrap");
  OpenLobby(loop);
  // Closes the popups that come up in the first 300 frames, which would otherwise lie over the
  // lobby during the pulls.
  for (int frame = 0; frame < 300; ++frame) {
    loop.RunFrame();
    if (auto* popup = PopupView::GetFrontMostPopup()) popup->ClosePopup();
  }
  auto& input = engine::Input::Get();
  for (auto _ : state) {
    FrameTimes times;
    for (int pull = 0; pull < 12; ++pull) {
      // Six pulls one way, then six back. With -1 the pointer goes down at 1040, is at 640 in
      // frame 4 and at 340 in frame 7, and is let go at 240 in frame 8. The 31 frames after that
      // are measured too, while the list may still move.
      const float way = pull < 6 ? -1 : 1;
      input.PointerDown({640 - way * 400, 360});
      for (int frame = 0; frame < 40; ++frame) {
        if (frame < 8) input.PointerMove({640 - way * (400 - 100 * float(frame)), 360});
        if (frame == 8) input.PointerUp({640 + way * 400, 360});
        times.MeasureInTime([&] { loop.RunFrame(); });
      }
    }
    // FrameTimes answers in milliseconds, the benchmark wants seconds. Of the 480 frames in a pass
    // about five may be slower than this one. The counters below stay in milliseconds.
    state.SetIterationTime(times.At(0.99) / 1000);
    state.counters["median"] = times.At(0.5);
    state.counters["all cores"] = times.GetWork(0.5);
    state.counters["own thread"] = times.GetOwnWork(0.5);
  }
  state.SetLabel("40 stages, 99 of 100 frames; budget 8 ms");
}
BENCHMARK(ScrollLobby)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
