#pragma once
#include <array>
#include <vector>

#include "bingo/rules/GameLogicConfig.h"

// One list for each column of the cards.
using ColumnLists = std::vector<std::vector<int>>;

// What the planned cards need of a column's numbers.
struct ColumnNeeds {
  int min = 0;                 // called numbers, for the cells that must be daubed
  int max = 0;                 // called numbers, so that enough stay uncalled for the cells that must not
  std::vector<int> lateCalls;  // after so many balls one more of its numbers must come
};

// Which numbers a round calls, in which order, and which it never does.
class CardGeneratorCallData {
 public:
  CardGeneratorCallData(const GameLogicConfig& config, engine::Random& random);
  // Extra calls take a number of each listed column.
  void ConfigureNumbers(const std::vector<ColumnNeeds>& columns, const std::vector<int>& extraCallColumns);

  ColumnLists m_calledNumbers;
  ColumnLists m_uncalledNumbers;
  std::vector<int> m_FinalCallNumbers;  // the called ones in their order
  std::vector<int> m_extraCallNumbers;
  int GetCallOrder(int number) const { return m_callOrder[number]; }

 private:
  void ConfigureExtraCallNumbers(const std::vector<int>& columns);
  void ConfigurePowerupNumbers(const std::vector<ColumnNeeds>& columns);
  void ConfigureColumnNumbers(const std::vector<ColumnNeeds>& columns);
  int TakeUncalled(int column);

  const CardGrid m_grid;
  engine::Random& m_random;
  std::array<int, kBallCount + 1> m_callOrder{};
};
