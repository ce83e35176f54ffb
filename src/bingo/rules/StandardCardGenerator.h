#pragma once
#include "bingo/rules/GameData.h"

// Deals a round without any plan: random cards, the balls in random order. Every other generator starts from it.
class StandardCardGenerator {
 public:
  explicit StandardCardGenerator(GameData& round)
      : m_round(round), m_gameConfig(*round.m_logicData), m_grid(m_gameConfig.Grid()), m_random(round.m_random) {}
  virtual ~StandardCardGenerator() = default;
  virtual void ConfigureCards();  // fills the round's cards and balls

 protected:
  void ConfigureBalls(const std::vector<int>& numbers);  // in the order of the calls
  GameData& m_round;
  const GameLogicConfig& m_gameConfig;
  const CardGrid m_grid;
  engine::Random& m_random;
};
