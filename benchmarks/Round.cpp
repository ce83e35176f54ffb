// The busiest screen: fifteen cards that daub themselves, with bingos on all of them, power-ups that fly to every card,
// balloons, and the celebration in the end. Prints what its frames take, in milliseconds, drawn without a graphics
// card.
#include <cstdio>
#include <cstdlib>

#include "FrameTimes.h"
#include "engine/base/Log.h"
#include "kit/ScreenGame.h"

int main() {
  engine::SetLogSink([](const engine::LogLine&) {});
  ScreenGame game;
  engine::Display display({.width = 1280, .height = 720});
  game.ReachLevel(40);
  game.Choose("magma_peak");
  auto& config = *game->m_gameLogicConfig;
  config.SetRoundData(2, 8);
  config.bingoRates = {0, 0.4f, 0.3f, 0.3f};
  game->m_sceneManager->LoadScene("Game");

  struct Part {
    const char* what;
    FrameTimes frames;
  } parts[]{{"countdown"}, {"calls and daubs"}, {"power-ups and bingos"}, {"end of the round"}};
  game.Pass(0.5f);
  if (!game.Find("Countdown")) return std::fputs("The round didn't start.\n", stderr), 1;
  for (int frame = 0; game.Scene() == "Game" && frame < 20000; ++frame) {
    const int left = std::atoi(game.Text("Left/Count").c_str());  // balls
    const auto* light = game.Find("Powerups/Entrance/Light");
    const bool isPresented = light && light->GetScale().x > 0;
    parts[left == 30 ? 0 : left == 0 ? 3 : isPresented ? 2 : 1].frames.Measure([&] { game.Pass(0.01f); });
  }
  for (auto& [what, frames] : parts)
    std::printf("%-28s %5zu frames: half below %5.2f, 99 of 100 below %5.2f, longest %5.2f; up to %d draw calls\n",
                what, frames.GetCount(), frames.At(0.5), frames.At(0.99), frames.At(1), frames.GetDrawCalls());
  std::puts("Budget on four cores: 99 of 100 frames below 8 ms, 40 draw calls.");
}
