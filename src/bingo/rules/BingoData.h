#pragma once
#include <memory>
#include <vector>

#include "bingo/rules/CardGrid.h"

// A pattern of the round, or a bingo found on a card. A pattern is one object for the whole round, so that whoever
// holds a bingo recognises it by its address; the bingo of a single cell is made anew whenever it is found.
struct BingoData {
  std::vector<Coordinate> m_patternCells;  // row by row
  CellBits m_bits = 0;
  bool m_instantBingo = false;  // one cell that is a bingo by itself
};
using BingoList = std::vector<std::shared_ptr<const BingoData>>;
