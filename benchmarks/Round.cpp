// The busiest screen: fifteen cards that daub themselves, with bingos on all of them, power-ups that fly to every card,
// balloons, and the celebration in the end. Prints what its frames take, in milliseconds, drawn without a graphics
// card.
#include <algorithm>
#include <chrono>
#include <cstdio>

#include "engine/base/Log.h"
#include "engine/draw/Display.h"
#include "kit/ScreenGame.h"

namespace {

void Report(const char* what, std::vector<double> frames, int drawCalls) {
  if (frames.empty()) return;
  std::ranges::sort(frames);
  auto at = [&](double share) { return frames[std::size_t(share * double(frames.size() - 1))]; };
  std::printf("%-28s %5zu frames: half below %5.2f, 99 of 100 below %5.2f, longest %5.2f; up to %d draw calls\n", what,
              frames.size(), at(0.5), at(0.99), at(1), drawCalls);
}

}  // namespace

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
    std::vector<double> frames;
    int drawCalls = 0;
  } parts[]{{"countdown"}, {"calls and daubs"}, {"power-ups and bingos"}, {"end of the round"}};
  game.Pass(0.5f);
  if (!game.Find("Countdown")) return std::fputs("The round didn't start.\n", stderr), 1;
  for (int frame = 0; game.Scene() == "Game" && frame < 20000; ++frame) {
    const auto begin = std::chrono::steady_clock::now();
    game.Pass(0.01f);
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
    const std::string left = game.Text("Left/Count");
    const auto* light = game.Find("Powerups/Entrance/Light");
    const bool isPresented = light && light->GetScale().x > 0;
    auto& part = parts[left == "30" ? 0 : left == "0" ? 3 : isPresented ? 2 : 1];
    part.frames.push_back(time.count());
    part.drawCalls = std::max(part.drawCalls, display.GetDrawCalls());
  }
  for (auto& part : parts) Report(part.what, part.frames, part.drawCalls);
  std::puts("Budget: 99 of 100 frames below 10 ms, 40 draw calls.");
}
