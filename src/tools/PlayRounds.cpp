// Plays rounds without any screen and prints what came of the plans; or plays one round and prints what the screens
// would hear.
#include <cstdlib>
#include <fmt/format.h>
#include <string_view>

#include "bingo/rules/GameLogic.h"
#include "engine/base/Log.h"

namespace {

constexpr std::string_view kStates[] = {"blank", "daubed", "free", "daubed by a power-up", "bingo"};

struct Options {
  int rounds = 10000;
  int cards = 4;
  int balls = 29;
  int powerups = 3;  // of the logged round
  std::uint64_t seed = 1;
  bool log = false;
};

std::shared_ptr<GameLogicConfig> MakeConfig(const Options& options, int powerups, engine::Random& random) {
  auto config = std::make_shared<GameLogicConfig>("sample");
  config->m_totalCards = options.cards;
  config->m_totalBalls = options.balls;
  config->m_bEnableAutoDaub = true;
  config->bingoRates = {0.3f, 0.15f, 0.06f, 0.02f};
  for (int i = 0; i < powerups; ++i) {
    constexpr auto& kPowerups = engine::JsonEnumNames<PowerupType>::values;
    const auto& [name, type] = kPowerups[std::size_t(random.Int(0, int(kPowerups.size())))];
    config->m_purchasedPowerups.push_back({.m_powerupType = type, .m_powerupItemName = std::string(name)});
    config->m_powerupConfig.m_powerupDaubRate.push_back(0.5f);
  }
  return config;
}

class RoundLog : public IGameLogicViewBinding {
  void OnPowerupsRolled(const std::vector<PowerupData>& powerups) override {
    for (auto& powerup : powerups) fmt::print("power-up rolled: {}\n", powerup.m_powerupItemName);
  }
  void OnPowerupActivated(const PowerupData& powerup) override {
    fmt::print("  power-up fires: {}, level {}\n", powerup.m_powerupItemName, powerup.m_powerupLevel);
  }
  void OnNextPowerupReady(const PowerupData* powerup) override {
    fmt::print("  next power-up: {}\n", powerup ? powerup->m_powerupItemName : "none");
  }
  void OnPowerupLevelChanged(const PowerupData& powerup) override {
    fmt::print("  {} is on level {}\n", powerup.m_powerupItemName, powerup.m_powerupLevel);
  }
  void OnCardStateChanged(CardData& card) override {
    fmt::print("  card {} counts {} of {} planned bingos\n", card.m_cardIndex, card.GetBingoCount(),
               card.m_rngBingoCount);
  }
  void OnBingosChanged(int count) override { fmt::print("  bingo! {} on the card\n", count); }
  void OnCellRewardAdded(CardCellData& cell) override {
    fmt::print("  tile on {}: {}\n", Name(cell), cell.GetCellRewards().back()->m_summaryName);
  }
  void OnCellStateChanged(CardCellData& cell, bool) override {
    fmt::print("  {}: {}\n", Name(cell), kStates[int(cell.m_cellState)]);
  }
  void OnBallCalled(std::span<const BallData> balls, std::span<const BallData> nextBalls) override {
    fmt::print("ball {}: {} {}{}\n", balls[0].m_callIndex + 1, "BINGO"[balls[0].m_column], balls[0].m_callNumber,
               nextBalls.empty() ? ", the last one" : "");
  }
  static std::string Name(const CardCellData& cell) {
    return fmt::format("card {}, {} {}", cell.m_cardIndex, "BINGO"[cell.m_column], cell.m_callNumber);
  }
};

void Play(GameLogic& logic, std::shared_ptr<const GameLogicConfig> config, engine::Random& random) {
  logic.Configure(std::move(config), std::make_shared<GameSummaryData>(), random);
  logic.OnGameStarted();
  while (logic.m_gameData->CallBall()) {
  }
}

void PrintRound(const Options& options) {
  engine::SeededRandom random(options.seed);
  RoundLog log;
  GameLogic logic(log);
  Play(logic, MakeConfig(options, options.powerups, random), random);
  for (auto& card : logic.m_gameData->m_bingoCards) fmt::print("\ncard {}\n{}\n", card->m_cardIndex, card->GetString());
}

void PrintRow(std::string_view name, const double (&bingos)[5], std::string_view rest) {
  fmt::print("{:<14}", name);
  for (double share : bingos) fmt::print("{:8.3f} %", 100 * share);
  fmt::print("{}\n", rest);
}

void PrintTable(const Options& options) {
  fmt::print("{} rounds a row, {} cards, {} balls: cards by their bingos\n{:<14}", options.rounds, options.cards,
             options.balls, "");
  for (int bingos = 0; bingos < 5; ++bingos) fmt::print("{:10}", bingos);
  fmt::print("   off their plan\n");
  engine::SeededRandom random(options.seed);
  const auto rates = MakeConfig(options, 0, random)->bingoRates;
  PrintRow("configured", {1.0 - rates[0] - rates[1] - rates[2] - rates[3], rates[0], rates[1], rates[2], rates[3]}, "");

  for (int powerups = 0; powerups <= 4; ++powerups) {
    int cards = 0, offPlan = 0, bingos[5] = {};
    for (int round = 0; round < options.rounds; ++round) {
      IGameLogicViewBinding nobody;
      GameLogic logic(nobody);
      Play(logic, MakeConfig(options, powerups, random), random);
      for (auto& card : logic.m_gameData->m_bingoCards) {
        ++cards;
        ++bingos[card->GetBingoCount()];
        offPlan += card->GetBingoCount() != card->m_rngBingoCount;
      }
    }
    double shares[5];
    for (int i = 0; i < 5; ++i) shares[i] = double(bingos[i]) / cards;
    PrintRow(fmt::format("{} power-ups", powerups), shares, fmt::format("   {} of {}", offPlan, cards));
  }
}

}  // namespace

int main(int argc, char** argv) {
  Options options;
  for (int i = 1; i < argc; ++i) {
    const std::string_view name = argv[i];
    auto number = [&] { return i + 1 < argc ? std::atoi(argv[++i]) : 0; };
    if (name == "--log") {
      options.log = true;
    } else if (name == "--rounds") {
      options.rounds = number();
    } else if (name == "--cards") {
      options.cards = number();
    } else if (name == "--balls") {
      options.balls = number();
    } else if (name == "--power-ups") {
      options.powerups = number();
    } else if (name == "--seed") {
      options.seed = number();
    } else {
      fmt::print(
          "play_rounds [--rounds 10000] [--cards 4] [--balls 29] [--seed 1]\n"
          "play_rounds --log [--power-ups 3] [--cards 4] [--balls 29] [--seed 1]\n");
      return 1;
    }
  }
  options.log ? PrintRound(options) : PrintTable(options);
}
