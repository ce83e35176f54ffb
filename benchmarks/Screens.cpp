// What the frames of each screen take at 1280 x 720: while it comes, and once it stands; "work" is what all cores do
// for one. Names of scenes choose some, and names of situations (Situations.cpp) play through these instead:
//
//   taskset -c 0-3 build/release/benchmarks/bench_screens Lobby GameSetup
//   taskset -c 0-3 build/release/benchmarks/bench_screens round
//
// With "whole" as the first word, every frame is painted as a whole and decodes its pictures itself, to compare.
#include <cstdio>

#include "Memory.h"
#include "Situations.h"
#include "bingo/round/BonusRoundSummaryData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/platform/Files.h"

namespace {

constexpr int kComing = 75, kSettling = 75, kStanding = 150;  // frames of 0.02 s

std::vector<std::string> FindScreens() {
  std::vector<std::string> screens;
  for (auto& file : engine::ListResources("scenes/")) {
    const auto text = engine::ReadResource(file).value();
    const std::string screen = std::filesystem::path(file).stem();
    // The gallery's scenes bring a game of their own, and what needs the services is measured by windows.txt.
    if (text.find("SceneController ") != std::string::npos && text.find("GalleryGame") == std::string::npos &&
        screen != "TeamEvent" && screen != "League")
      screens.push_back(screen);
  }
  return screens;
}

// Fifteen cards are chosen, and a round with a few bingos is behind the player.
void Prepare(ScreenGame& game) {
  game.ReachLevel(40);
  game.Choose("castle_dream");
  game->m_gameLogicConfig->SetRoundData(2, 8);
  const auto round = std::make_shared<LMGameSummaryData>(game->m_gameLogicConfig);
  for (int card = 0; card < 6; ++card) round->UpdateTotalBingos(card, 1 + card % 3);
  round->FinalizeRoundData();
  round->PayoutGameWinnings();
  game->m_lastGameSummary = round;
}

constexpr const char* kBudget = "Budget on four cores: 99 of 100 below 8 ms, none over 30 ms, 40 draw calls";

}  // namespace

int main(int count, char** words) {
  engine::SetLogSink([](const engine::LogLine&) {});
  std::vector<std::string> screens(words + 1, words + count);
  const bool isWhole = !screens.empty() && screens.front() == "whole";
  if (isWhole) screens.erase(screens.begin());
  if (screens.empty()) screens = FindScreens();
  engine::SeededRandom draws(1);  // so that each time the same happens
  engine::SetTheRandom(&draws);
  ScreenGame game;
  engine::Display display({.width = 1280, .height = 720, .loadsAhead = !isWhole});
  const auto frame = [&] {
    if (isWhole) display.NoteDamage();
    game.Pass(0.01f);
  };
  if (const auto situation = std::ranges::find(kSituations, screens.front(), &Situation::name);
      situation != kSituations.end()) {
    std::puts("ms a frame              median  work  99 of 100  longest  draw calls");
    situation->measure(game);
    return std::printf("%s.\n", kBudget), 0;
  }
  std::puts("                coming               standing                         draw  memory");
  std::puts("ms a frame      median  work  longest  median  work  99 of 100  longest  calls      MB");
  int missing = 0;
  for (auto& screen : screens) {
    Prepare(game);
    FrameTimes coming, settling, standing;
    game->m_sceneManager->LoadScene(screen);
    for (int i = 0; i < kComing; ++i) coming.MeasureInTime(frame);
    if (game.Scene() != screen) {  // such as an event's that doesn't run
      std::printf("%-16s didn't come\n", screen.c_str());
      ++missing;
      continue;
    }
    for (int i = 0; i < kSettling; ++i) settling.MeasureInTime(frame);
    for (int i = 0; i < kStanding; ++i) standing.MeasureInTime(frame);
    std::printf("%-16s%6.1f%6.1f%9.1f%8.1f%6.1f%11.1f%9.1f%7d%8.0f\n", screen.c_str(), coming.At(0.5),
                coming.GetWork(0.5), coming.At(1), standing.At(0.5), standing.GetWork(0.5), standing.At(0.99),
                standing.At(1), standing.GetDrawCalls(), MemoryOf("VmRSS"));
    std::fflush(stdout);
  }
  std::printf("%s, 200 MB.\n", kBudget);
  return missing > 0;
}
