// Rounds generated and played to their end on one core.
#include <benchmark/benchmark.h>

#include "bingo/rules/GameLogic.h"

// Times whole rounds, from a new GameLogic until CallBall returns false. The configuration is
// built once and shared by them, and the random numbers run on from round to round, so the rounds
// differ but come in the same order at each start.
static void PlayRounds(benchmark::State& state) {
  auto config = std::make_shared<GameLogicConfig>("benchmark");
  config->m_totalCards = int(state.range(0));
  config->m_bEnableAutoDaub = true;
  config->bingoRates = {0.3f, 0.15f, 0.06f, 0.02f};
  for (auto type : {PowerupType::CoinTile, PowerupType::DoubleDaub, PowerupType::InstantBingo}) {
    // Asked for 0, it stops before the first. Both lists grow together, so a power-up and its rate
    // share an index.
    if (int(config->m_purchasedPowerups.size()) == state.range(1)) break;
    config->m_purchasedPowerups.push_back({.m_powerupType = type});
    config->m_powerupConfig.m_powerupDaubRate.push_back(0.5f);
  }

  engine::SeededRandom random(1);
  IGameLogicViewBinding nobody;
  for (auto _ : state) {
    GameLogic logic(nobody);
    logic.Configure(config, std::make_shared<GameSummaryData>(), random);
    logic.OnGameStarted();
    while (logic.m_gameData->CallBall()) {
    }
    benchmark::DoNotOptimize(logic.m_gameData->GetTotalPlayerBingos());
  }
  state.SetItemsProcessed(state.iterations());
  if (state.range(0) == 4) state.SetLabel("budget 10,000 a second");
}
BENCHMARK(PlayRounds)->ArgNames({"cards", "power-ups"})->Args({4, 0})->Args({4, 3})->Args({15, 3});
