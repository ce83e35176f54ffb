#pragma once
#include <string_view>

#include "bingo/rules/BingoData.h"

class CardData;

// The patterns of a round, read from their text once, and what a card has of them.
class BingoValidator {
 public:
  // Patterns are parted by ";", their rows by ","; an X stands for a cell of the pattern and an O for any other. A
  // pattern that can't be played is logged and left out: one with other letters, with cells off the card, or with no
  // cell that a ball has to daub.
  BingoValidator(std::string_view patterns, const CardGrid& grid);

  const BingoList& GetPatterns() const { return m_patterns; }
  // The bingos that a card holds now: its patterns in their order, then the cells that are bingos by themselves.
  BingoList ValidateBingo(const CardData& card) const;
  // What lacks at least one and at most so many cells.
  BingoList GetNearBingos(const CardData& card, int maxMissingDaubs) const;

 private:
  BingoList SingleCells(const CardData& card, bool daubed) const;
  CardGrid m_grid;
  BingoList m_patterns;
};
