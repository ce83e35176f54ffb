/*
 * Splits the numbers of each column into called and uncalled ones and fixes the order of the
 * calls. All numbers start as uncalled, and each step takes what it needs off those lists, so no
 * number is used twice. In m_FinalCallNumbers a 0 marks a free place until ConfigureColumnNumbers
 * has filled or removed it. ConfigureNumbers appends to its lists, so it is meant to run once for
 * each object.
 */
#include "bingo/rules/CardGeneratorCallData.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Log.h"

CardGeneratorCallData::CardGeneratorCallData(const GameLogicConfig& config, engine::Random& random)
    : m_calledNumbers(config.m_columns),
      m_uncalledNumbers(config.m_columns),
      m_FinalCallNumbers(std::clamp(config.m_totalBalls, 0, kBallCount)),

      m_grid(config.Grid()),
      m_random(random) {
  for (int column = 0; column < m_grid.columns; ++column) {
    auto& numbers = m_uncalledNumbers[column];
    numbers.resize(m_grid.NumbersPerColumn());
    // With 5 columns, column 1 owns 16 to 30.
    std::iota(numbers.begin(), numbers.end(), column * m_grid.NumbersPerColumn() + 1);
    engine::Shuffle(numbers, random);
  }
}

void CardGeneratorCallData::ConfigureNumbers(const std::vector<ColumnNeeds>& columns,
                                             const std::vector<int>& extraCallColumns) {
  // The order matters: extra calls set their numbers aside first, late calls then choose while all
  // places are free, and the rest fills what remains.
  ConfigureExtraCallNumbers(extraCallColumns);
  ConfigurePowerupNumbers(columns);
  ConfigureColumnNumbers(columns);
  for (std::size_t i = 0; i < m_FinalCallNumbers.size(); ++i) {
    int number = m_FinalCallNumbers[i];
    // Numbers that are not called keep the order 0, the same as the first ball, so GetCallOrder
    // tells something only about called ones.
    m_callOrder[number] = int(i);
    m_calledNumbers[m_grid.ColumnOf(number)].push_back(number);
  }
}

// The lists are shuffled, so any number of a column is as good as another.
int CardGeneratorCallData::TakeUncalled(int column) {
  // The list must not be empty; callers check that or rely on the limits of the column.
  int number = m_uncalledNumbers[column].back();
  m_uncalledNumbers[column].pop_back();
  return number;
}

void CardGeneratorCallData::ConfigureExtraCallNumbers(const std::vector<int>& columns) {
  for (int column : columns) {
    if (m_uncalledNumbers[column].empty()) {
      engine::LogError(
          "No uncalled numbers to pick for an extra call of column {}. This shouldn't happen. "
          "Let this be filled in randomly later.",
          column);
    } else {
      m_extraCallNumbers.push_back(TakeUncalled(column));
    }
  }
}

// Late calls first: they have the fewest places to choose from.
void CardGeneratorCallData::ConfigurePowerupNumbers(const std::vector<ColumnNeeds>& columns) {
  std::vector<std::pair<int, int>> lateCalls;
  // Negated so that an ascending sort puts the latest first. Of 40 calls, one after 30 balls can
  // use places 30 to 39, which a call after 10 balls might otherwise take up.
  for (int column = 0; column < m_grid.columns; ++column)
    for (int after : columns[column].lateCalls) lateCalls.push_back({-after, column});
  std::sort(lateCalls.begin(), lateCalls.end());
  for (auto [after, column] : lateCalls) {
    std::vector<int> places;
    for (int place = -after; place < int(m_FinalCallNumbers.size()); ++place)
      if (m_FinalCallNumbers[place] == 0) places.push_back(place);
    if (places.empty() || m_uncalledNumbers[column].empty()) {
      engine::LogError("Something is wrong. Not enough spaces to set up bingo balls for powerup numbers. Help");
    } else {
      m_FinalCallNumbers[places[m_random.Int(0, int(places.size()))]] = TakeUncalled(column);
    }
  }
}

void CardGeneratorCallData::ConfigureColumnNumbers(const std::vector<ColumnNeeds>& columns) {
  auto isFree = [](int number) { return number == 0; };
  const auto room = std::size_t(std::count_if(m_FinalCallNumbers.begin(), m_FinalCallNumbers.end(), isFree));
  std::vector<int> late(m_grid.columns), pool, open;
  for (int number : m_FinalCallNumbers)
    if (number > 0) ++late[m_grid.ColumnOf(number)];
  auto isOpen = [&](int column) {
    // Counts all numbers taken so far, those for extra calls included. A column below its max
    // still has a number to give as long as max is no more than its share.
    return m_grid.NumbersPerColumn() - int(m_uncalledNumbers[column].size()) < columns[column].max;
  };
  for (int column = 0; column < m_grid.columns; ++column) {
    // Late calls already count towards the min: with a min of 6 and 2 late calls, 4 more are
    // taken.
    for (int missing = columns[column].min - late[column]; missing > 0 && !m_uncalledNumbers[column].empty(); --missing)
      pool.push_back(TakeUncalled(column));
    if (isOpen(column)) open.push_back(column);
  }
  // Each draw picks among the columns, not among the numbers, so open columns are equally likely
  // however many numbers they have left.
  while (pool.size() < room && !open.empty()) {
    auto column = open.begin() + m_random.Int(0, int(open.size()));
    pool.push_back(TakeUncalled(*column));
    if (!isOpen(*column)) open.erase(column);
  }

  // The pool was filled column by column; without a shuffle the calls would come in such runs.
  engine::Shuffle(pool, m_random);
  for (int& number : m_FinalCallNumbers) {
    if (number > 0 || pool.empty()) continue;
    number = pool.back();
    pool.pop_back();
  }
  // Cards may need more numbers than there are calls, and columns may offer fewer.
  for (int number : pool) m_uncalledNumbers[m_grid.ColumnOf(number)].push_back(number);
  // ConfigureNumbers looks up the column of every entry, and a leftover 0 would count as a number
  // of column 0.
  std::erase_if(m_FinalCallNumbers, isFree);
}
