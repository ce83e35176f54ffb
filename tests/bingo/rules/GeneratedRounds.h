// What tests of generated rounds share.
#pragma once
#include <gtest/gtest.h>
#include <set>

#include "bingo/rules/CardInfo.h"
#include "bingo/rules/GameLogic.h"

// Draws one type per power-up from the given generator, so with 0 power-ups its state stays
// untouched. Auto daub is on, so rounds play themselves when balls are called.
inline std::shared_ptr<GameLogicConfig> MakeConfig(int cards, int powerups, engine::Random& random) {
  auto config = std::make_shared<GameLogicConfig>("stage");
  config->m_totalCards = cards;
  config->m_bEnableAutoDaub = true;
  config->bingoRates = {0.3f, 0.2f, 0.1f, 0.05f};
  for (int i = 0; i < powerups; ++i) {
    config->m_purchasedPowerups.push_back({.m_powerupType = PowerupType(random.Int(0, 8))});
    config->m_powerupConfig.m_powerupDaubRate.push_back(0.5f);
  }
  return config;
}

inline void ExpectSoundNumbers(const GameData& round) {
  std::set<int> balls;
  for (auto& ball : round.m_bingoBalls) {
    // Holds only while no number repeats: a repeated ball leaves the set at its size, and all
    // later indexes are off.
    EXPECT_EQ(ball.m_callIndex, int(balls.size()));
    // Numbers 1 to 15 belong to column 0 and 16 to 30 to column 1; without the - 1, number 15
    // would land in column 1.
    EXPECT_EQ(ball.m_column, (ball.m_callNumber - 1) / 15);
    balls.insert(ball.m_callNumber);
  }
  // 75 different numbers from 1 to 75 mean that each is there exactly once.
  EXPECT_EQ(balls.size(), 75u);
  EXPECT_EQ(*balls.begin(), 1);
  EXPECT_EQ(*balls.rbegin(), 75);
  for (auto& card : round.m_bingoCards) {
    std::set<int> numbers;
    for (auto& column : card->m_cells) {
      for (auto& cell : column) {
        EXPECT_EQ((cell.m_callNumber - 1) / 15, cell.m_column);
        numbers.insert(cell.m_callNumber);
      }
    }
    EXPECT_EQ(numbers.size(), 25u) << card->GetString();
  }
}

// How many bingos a generator gives a card for a draw.
template <class Generator>
struct Counting : Generator {
  using Generator::Generator;
  using Generator::GetNumberOfBingos;
};

// The config is a copy, so setting one card here doesn't reach the caller. Counting makes the
// generator's method callable from outside, and the draw comes from a script instead of chance.
template <class Generator>
BingoCount CountFor(GameLogicConfig config, float draw) {
  config.m_totalCards = 1;
  IGameLogicViewBinding nobody;
  GameLogic logic(nobody);
  engine::ScriptedRandom random{draw};
  GameData round(logic, std::make_shared<GameLogicConfig>(config), std::make_shared<GameSummaryData>(), random);
  return Counting<Generator>(round).GetNumberOfBingos().at(0);
}
