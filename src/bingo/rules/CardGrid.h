// The cells of a card as bits, and the numbers that its columns own.
#pragma once
#include <bit>
#include <cstdint>

#include "engine/base/Random.h"

// Balls carry the numbers 1 to 75; every column owns an equal share of them, in order.
inline constexpr int kBallCount = 75;

// A set of cells. Row by row, the cell in the top left corner has the highest bit.
using CellBits = std::uint32_t;

struct Coordinate {
  int column = -1;
  int row = -1;
  bool operator==(const Coordinate&) const = default;
};

struct CardGrid {
  int columns = 5;
  int rows = 5;
  bool freeCentre = true;  // the centre counts as daubed from the start

  int CellCount() const { return columns * rows; }
  int NumbersPerColumn() const { return kBallCount / columns; }
  int ColumnOf(int number) const { return (number - 1) / NumbersPerColumn(); }

  CellBits Bit(int column, int row) const { return CellBits{1} << (CellCount() - 1 - column - row * columns); }
  CellBits Bit(Coordinate cell) const { return Bit(cell.column, cell.row); }
  CellBits CentreBit() const { return freeCentre ? Bit(columns / 2, rows / 2) : 0; }
  CellBits AllBits() const { return ~CellBits{0} >> (32 - CellCount()); }
  CellBits ColumnBits(int column) const {
    CellBits bits = 0;
    for (int row = 0; row < rows; ++row) bits |= Bit(column, row);
    return bits;
  }
  Coordinate CellOf(CellBits bit) const {
    int index = CellCount() - 1 - std::countr_zero(bit);
    return {index % columns, index / columns};
  }
};

// One of the cells, each as likely as the others; none when there is none.
inline CellBits PickCell(CellBits cells, engine::Random& random) {
  for (int skip = random.Int(0, std::popcount(cells)); skip > 0; --skip) cells &= ~std::bit_floor(cells);
  return std::bit_floor(cells);
}
