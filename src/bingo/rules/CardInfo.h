#pragma once
#include <array>
#include <vector>

#include "bingo/rules/PowerupData.h"

// The bingos that a card is meant to get, in all and before any extra call.
struct BingoCount {
  int m_finalBingoCount = 0;
  int m_preExtraCallsBingoCount = 0;
};

// What is decided for one card before its cells get their numbers.
struct CardInfo {
  BingoCount bingos;
  CellBits winningPattern = 0;    // will all be daubed: the patterns inside complete
  CellBits emptyPattern = 0;      // will never be called, so that no other pattern completes
  CellBits extraCallPattern = 0;  // will be daubed by extra calls only
  std::vector<PowerupLocation> powerups;
};

// What the planned numbers do on all cards together, by number.
struct NumberUse {
  using Table = std::array<int, kBallCount + 1>;
  Table daubs{};       // cells that the number daubs
  Table bingoDaubs{};  // those of them that belong to coming bingos
  Table earliest{};    // its earliest place in the order of the calls
};
