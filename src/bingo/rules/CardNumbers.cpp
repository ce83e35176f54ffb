/*
 * Gives every cell of a planned card its number and notes whether it will be daubed.
 * GetCellNumbers works on its own copies of the called, uncalled and extra lists, so cards may
 * share numbers while one card takes each from the lists only once. The cells with the strictest
 * needs choose first: tiles, then planned patterns, then the remaining cells. Cells that a
 * power-up will daub are reserved at the start and numbered at the end. What the numbers do is
 * added up in m_use, which is not reset between cards.
 */
#include "bingo/rules/CardNumbers.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

// A daub's cell gets its number last: until then no other step may give it one.
static constexpr int kReserved = -1;

CardNumbers::CardNumbers(const GameLogicConfig& config, const CardGeneratorCallData& calls, const BingoList& patterns,
                         engine::Random& random)
    : m_gameConfig(config), m_grid(config.Grid()), m_calls(calls), m_patterns(patterns), m_random(random) {}

// The returned list belongs to this object and is overwritten by the next call.
const std::vector<CardGeneratorCell>& CardNumbers::GetCellNumbers(const CardInfo& card) {
  m_cells.assign(m_grid.CellCount(), {});
  m_called = m_calls.m_calledNumbers;
  m_uncalled = m_calls.m_uncalledNumbers;
  m_extraCalls = m_calls.m_extraCallNumbers;
  for (auto* lists : {&m_called, &m_uncalled})
    for (auto& numbers : *lists) engine::Shuffle(numbers, m_random);
  m_winningCells = m_emptyCells = m_daubTarget = 0;

  // Must come first, because ConfigurePowerupCells reads the bingo counts of the cells.
  MarkBingos(card);
  ConfigurePowerupCells(card);
  ConfigurePlannedCells(card);

  const int cells = m_grid.CellCount();
  // The winning cells use up part of the target: 12 wanted with 5 winning leaves 7 daubs for other
  // cells.
  int daubs = m_daubTarget - m_winningCells;
  if (daubs > 0) {
    daubs = std::min(daubs, cells - m_emptyCells - m_winningCells);
  } else {
    // When the winning cells already meet the target, a few daubs are added all the same, fewer
    // the more cells win: of 25 cells, 5 winning ones give 5 and 10 give 3.
    daubs = m_winningCells > 0 ? int(std::ceil(float(cells) / float(m_winningCells))) : 0;
  }
  ConfigureOtherCells(daubs);
  ConfigureDaubPowerupCells(card);
  return m_cells;
}

// A cell may also be meant to be daubed for its tile alone, so only whole patterns tell where bingos will be.
void CardNumbers::MarkBingos(const CardInfo& card) {
  const CellBits centre = m_grid.CentreBit(), daubed = card.winningPattern | centre;
  for (auto& pattern : m_patterns) {
    // Skips a pattern with any cell outside the daubed ones. The centre counts as daubed, so a
    // pattern through it needs only its other cells in the plan.
    if (pattern->m_bits & ~daubed) continue;
    // A cell shared by two complete patterns ends up with 2.
    for (Coordinate place : pattern->m_patternCells)
      if (m_grid.Bit(place) != centre) ++CellAt(place).bingos;
  }
  for (auto& powerup : card.powerups)
    if (powerup.powerupType == PowerupType::InstantBingo && (powerup.bitPattern & daubed))
      ++CellAt(powerup.coordinate).bingos;
}

// The cells on which power-ups put tiles. One that must be daubed is called after its tile has come.
void CardNumbers::ConfigurePowerupCells(const CardInfo& card) {
  // A pass of its own, so that a tile listed earlier can't number a cell that a later entry daubs.
  for (auto& powerup : card.powerups)
    if (IsDaubPowerupType(powerup.powerupType)) CellAt(powerup.coordinate).callNumber = kReserved;
  for (auto& powerup : card.powerups) {
    auto& cell = CellAt(powerup.coordinate);
    const int column = powerup.coordinate.column;
    if (cell.callNumber == kReserved) continue;
    if (card.extraCallPattern & powerup.bitPattern) continue;  // an extra call numbers it
    if (card.winningPattern & powerup.bitPattern) {
      // For a tile that comes after 12 balls, the number at place 12, the 13th ball, is the
      // earliest that fits.
      auto& called = m_called[column];
      auto late = std::find_if(called.begin(), called.end(),
                               [&](int number) { return m_calls.GetCallOrder(number) >= powerup.calledAfter; });
      if (late != called.end()) {
        const int number = cell.callNumber = TakeNumber(called, late - called.begin(), column);
        cell.daubed = true;
        // Several cards may use the number, so the strictest demand is kept.
        m_use.earliest[number] = std::max(m_use.earliest[number], powerup.calledAfter);
        m_use.daubs[number] += 1;
        m_use.bingoDaubs[number] += cell.bingos > 0;
        // TakeWinningNumber returns early for this cell, so it is counted just once.
        ++m_winningCells;
        continue;
      }
      engine::LogError("No number to put in an instant bingo daubbed cell. Putting an uncalled number in instead.");
    }
    // Without an uncalled number the cell stays at 0, and a later step numbers it.
    if (!m_uncalled[column].empty()) {
      cell.callNumber = TakeNumber(m_uncalled[column], 0, column);
      ++m_emptyCells;
    }
  }
}

void CardNumbers::ConfigurePlannedCells(const CardInfo& card) {
  const CellBits centre = m_grid.CentreBit();
  for (int row = 0; row < m_grid.rows; ++row) {
    for (int column = 0; column < m_grid.columns; ++column) {
      auto& cell = CellAt({column, row});
      const CellBits bit = m_grid.Bit(column, row);
      // Comes before the winning test, because TakeWinningNumber treats a cell with an extra call
      // number differently.
      if (card.extraCallPattern & bit) TakeExtraCallNumber(cell, column);
      cell.isFreeCell = bit == centre;
      // One draw per cell sets how many daubs the card aims for, not which cells get them. The
      // centre is drawn for too but not counted.
      if (m_random.Float(0, 1) < m_gameConfig.m_RNGCellDaubRate && !cell.isFreeCell) ++m_daubTarget;
      // The centre is left to ConfigureOtherCells, even when a winning pattern runs through it.
      if (cell.isFreeCell) continue;
      if (card.winningPattern & bit) {
        TakeWinningNumber(cell, column);
      } else if (card.emptyPattern & bit) {
        TakeEmptyNumber(cell, column);
      }
    }
  }
}

void CardNumbers::TakeExtraCallNumber(CardGeneratorCell& cell, int column) {
  auto number = std::find_if(m_extraCalls.begin(), m_extraCalls.end(),
                             [&](int number) { return m_grid.ColumnOf(number) == column; });
  // The cell keeps what it had, so a winning one without a number then takes an ordinary called
  // number.
  if (number == m_extraCalls.end()) return;
  cell.callNumber = *number;
  cell.extraCallDaubed = true;
  m_extraCalls.erase(number);
}

void CardNumbers::TakeWinningNumber(CardGeneratorCell& cell, int column) {
  if (cell.callNumber > 0 && !cell.extraCallDaubed) return;  // the cell of a tile
  if (cell.callNumber == 0) {
    // The cell remains at 0 and gets its number in ConfigureOtherCells.
    if (m_called[column].empty()) return engine::LogError("invalid column index");
    cell.callNumber = TakeNumber(m_called[column], m_called[column].size() - 1, column);
    ++m_use.daubs[cell.callNumber];
    ++m_use.bingoDaubs[cell.callNumber];
  }
  // Extra call cells stay out of the count, which is weighed against the target for ordinary
  // daubs.
  if (!cell.extraCallDaubed) ++m_winningCells;
  cell.daubed = true;
}

void CardNumbers::TakeEmptyNumber(CardGeneratorCell& cell, int column) {
  if (cell.callNumber != 0) return;
  auto& numbers = m_uncalled[column].empty() ? m_called[column] : m_uncalled[column];
  // If both lists are empty the index wraps around, but TakeNumber tests for an empty list before
  // using it.
  cell.callNumber = TakeNumber(numbers, numbers.size() - 1, column);
  ++m_emptyCells;
}

// Spreads the given number of daubs evenly over the cells that have no number yet.
void CardNumbers::ConfigureOtherCells(int daubs) {
  int left = m_grid.CellCount() - m_winningCells - m_emptyCells - (m_grid.freeCentre ? 1 : 0);
  for (int row = 0; row < m_grid.rows; ++row) {
    for (int column = 0; column < m_grid.columns; ++column) {
      auto& cell = CellAt({column, row});
      if (cell.callNumber != 0) continue;
      auto &called = m_called[column], &uncalled = m_uncalled[column];
      // The chance follows what is left: 6 daubs for 12 cells give 0.5, and after a daub 5 for 11.
      // The free centre instead follows its column, so 9 called and 6 uncalled numbers give 0.6,
      // and it uses up none of the daubs.
      const float chance =
          cell.isFreeCell ? float(called.size()) / float(called.size() + uncalled.size()) : float(daubs) / float(left);
      // The lists can overrule the draw: without called numbers the cell takes an uncalled one,
      // and without uncalled ones it counts as daubed.
      cell.daubed = (m_random.Float(0, 1) < chance && !called.empty()) || uncalled.empty();
      auto& numbers = cell.daubed ? called : uncalled;
      cell.callNumber = TakeNumber(numbers, numbers.size() - 1, column);
      if (cell.daubed) ++m_use.daubs[cell.callNumber];
      if (cell.isFreeCell) continue;
      daubs -= cell.daubed;
      --left;
    }
  }
}

// A power-up daubs these cells, so their numbers come after it or never.
void CardNumbers::ConfigureDaubPowerupCells(const CardInfo& card) {
  for (auto& powerup : card.powerups) {
    if (!IsDaubPowerupType(powerup.powerupType)) continue;
    auto& cell = CellAt(powerup.coordinate);
    cell.daubed = true;
    const int column = powerup.coordinate.column;
    auto &called = m_called[column], &uncalled = m_uncalled[column];
    // Moves the numbers that come late enough to the front, so that an index below their count
    // picks one of them. It is redone for each power-up, since the limit differs and TakeNumber
    // disturbs the order.
    auto early = std::partition(called.begin(), called.end(),
                                [&](int number) { return m_calls.GetCallOrder(number) >= powerup.calledAfter; });
    const std::size_t late = early - called.begin();
    // One draw covers both lists: with 4 uncalled and 2 late numbers, 0 to 3 pick an uncalled one,
    // and 4 and 5 become indexes 0 and 1 of the late ones.
    const std::size_t pick = m_random.Int(0, int(uncalled.size() + late));
    if (pick < uncalled.size() || late == 0) {
      cell.callNumber = TakeNumber(uncalled, pick, column);
      continue;
    }
    const int number = cell.callNumber = TakeNumber(called, pick - uncalled.size(), column);
    m_use.earliest[number] = std::max(m_use.earliest[number], powerup.calledAfter);
    ++m_use.daubs[number];
  }
}

// Takes a number off a list; an empty one is no reason to leave a cell without a number.
int CardNumbers::TakeNumber(std::vector<int>& numbers, std::size_t index, int column) {
  if (numbers.empty()) return AnyNumber(column);
  // Swapping with the last entry avoids moving the rest. The order of the list changes, which
  // doesn't matter for shuffled numbers.
  std::swap(numbers[index], numbers.back());
  int number = numbers.back();
  numbers.pop_back();
  return number;
}

int CardNumbers::AnyNumber(int column) const {
  // Goes up from the column's first number past those already on this card. It stops at the
  // column's last number, 75 for column 4 of 5, even if that one is taken, so a number may then
  // repeat but never leaves its column.
  int number = column * m_grid.NumbersPerColumn() + 1;
  auto isTaken = [&] {
    return std::any_of(m_cells.begin(), m_cells.end(), [&](auto& c) { return c.callNumber == number; });
  };
  while (isTaken() && m_grid.ColumnOf(number + 1) == column) ++number;
  return number;
}
