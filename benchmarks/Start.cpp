// How long players wait: from the command to the first frame, and from the splash screen to a lobby that takes clicks.
// Run it beside a built game: ninja lumora bench_start && benchmarks/bench_start
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <filesystem>

#include "core/LumoraGame.h"
#include "engine/app/MainLoop.h"
#include "engine/app/Tap.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneFile.h"
#include "services/Server.h"

namespace {

namespace fs = std::filesystem;

// A player of our own, and services that are there already.
struct Surroundings {
  Surroundings() : home(fs::temp_directory_path() / "lumora-bench") {
    fs::remove_all(home);
    fs::create_directories(home);
    setenv("LUMORA_HOME", home.c_str(), 1);
    setenv("LUMORA_SERVICES", server.Url().c_str(), 1);
  }
  ~Surroundings() { fs::remove_all(home); }
  fs::path home;
  services::Server server;
};
Surroundings& Around() {
  static Surroundings surroundings;
  return surroundings;
}

// The end of the program is in it too.
void FirstFrame(benchmark::State& state) {
  Around();
  const auto game = fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "src/lumora";
  const std::string command = game.string() + " --size 1280x720 --frames 1";
  for (auto _ : state)
    if (std::system(command.c_str()) != 0) return state.SkipWithError("the game didn't run");
  state.SetLabel("budget 300 ms");
}
BENCHMARK(FirstFrame)->UseRealTime()->Iterations(5)->Unit(benchmark::kMillisecond);

bool IsThere(engine::World& world, const std::string& scene, const std::string& object) {
  if (world.GetActiveScene().GetName() != scene) return false;
  for (auto& root : world.GetActiveScene().GetRoots())
    if (auto* found = engine::FindInScope(*root, object); found && found->IsRunning()) return true;
  return false;
}

void SplashToLobby(benchmark::State& state) {
  Around();
  engine::MainLoop loop({.display = engine::Display::Options{.visible = false, .width = 1280, .height = 720, .loadsAhead = true}});
  loop.GetWorld().LoadScene("Bootstrap");
  for (auto _ : state) {
    while (!IsThere(loop.GetWorld(), "Splash", "Buttons/Play")) loop.RunFrame();
    const double begin = engine::RealTime();
    engine::Tap(loop, "Buttons/Play");
    while (!IsThere(loop.GetWorld(), "Lobby", "Stages/View/Things/Stage/Tile")) loop.RunFrame();
    state.SetIterationTime(engine::RealTime() - begin);
    LumoraGame::Get()->ResetToLoginLoadState();
    loop.RunFrame();
  }
  state.SetLabel("budget 1,000 ms");
}
BENCHMARK(SplashToLobby)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
