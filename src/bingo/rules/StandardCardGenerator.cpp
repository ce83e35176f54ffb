/*
 * Fills a round with cards and with each number from 1 to kBallCount once, shuffled.
 */
#include "bingo/rules/StandardCardGenerator.h"

#include <numeric>

void StandardCardGenerator::ConfigureCards() {
  m_round.m_bingoCards.clear();
  for (int i = 0; i < m_gameConfig.m_totalCards; ++i) {
    m_round.m_bingoCards.push_back(std::make_unique<CardData>(m_round, i));
  }
  std::vector<int> numbers(kBallCount);
  std::iota(numbers.begin(), numbers.end(), 1);
  engine::Shuffle(numbers, m_random);
  ConfigureBalls(numbers);
}

void StandardCardGenerator::ConfigureBalls(const std::vector<int>& numbers) {
  m_round.m_bingoBalls.clear();
  m_round.m_bingoBalls.reserve(numbers.size());
  for (int number : numbers) {
    // The size is read before the ball is added, so the first ball gets place 0, the second 1.
    m_round.m_bingoBalls.push_back({number, int(m_round.m_bingoBalls.size()), m_grid.ColumnOf(number)});
  }
}
