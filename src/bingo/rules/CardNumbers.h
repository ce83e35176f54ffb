#pragma once
#include "bingo/rules/BingoData.h"
#include "bingo/rules/CardCellData.h"
#include "bingo/rules/CardGeneratorCallData.h"
#include "bingo/rules/CardInfo.h"

// Gives the cells of planned cards their numbers: called ones where the card must be daubed, never-called ones where it
// must not, and a mix of both on all other cells. Every card draws from the same called and uncalled numbers.
class CardNumbers {
 public:
  CardNumbers(const GameLogicConfig& config, const CardGeneratorCallData& calls, const BingoList& patterns,
              engine::Random& random);
  // The cells row by row; they stay until the next card is asked for.
  const std::vector<CardGeneratorCell>& GetCellNumbers(const CardInfo& card);
  const NumberUse& GetNumberUse() const { return m_use; }

 private:
  void MarkBingos(const CardInfo& card);
  void ConfigurePowerupCells(const CardInfo& card);
  void ConfigureDaubPowerupCells(const CardInfo& card);
  void ConfigurePlannedCells(const CardInfo& card);
  void ConfigureOtherCells(int daubs);
  void TakeExtraCallNumber(CardGeneratorCell& cell, int column);
  void TakeWinningNumber(CardGeneratorCell& cell, int column);
  void TakeEmptyNumber(CardGeneratorCell& cell, int column);
  int TakeNumber(std::vector<int>& numbers, std::size_t index, int column);
  int AnyNumber(int column) const;
  CardGeneratorCell& CellAt(Coordinate place) { return m_cells[place.row * m_grid.columns + place.column]; }

  const GameLogicConfig& m_gameConfig;
  const CardGrid m_grid;
  const CardGeneratorCallData& m_calls;
  const BingoList& m_patterns;
  engine::Random& m_random;
  NumberUse m_use;

  // Of the card at hand.
  std::vector<CardGeneratorCell> m_cells;
  ColumnLists m_called, m_uncalled;  // still to give away
  std::vector<int> m_extraCalls;
  int m_winningCells = 0, m_emptyCells = 0;  // those that have their numbers
  int m_daubTarget = 0;
};
