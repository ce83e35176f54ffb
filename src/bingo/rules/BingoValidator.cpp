/*
 * Turns pattern text into bit sets once, in the constructor, and then compares cards with them by
 * plain bit operations. CellsThatCount gathers a card's daubs in the same bit layout that
 * ReadPattern uses, so a pattern is complete when none of its bits is missing. Both checks get the
 * instant bingo cells from SingleCells. Returned lists share the pattern objects, while
 * single-cell bingos are made anew on each call.
 */
#include "bingo/rules/BingoValidator.h"

#include <bit>
#include <optional>

#include "bingo/rules/CardData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

// Takes what stands before the next separator off the text.
std::string_view TakePiece(std::string_view& text, char separator) {
  auto end = std::min(text.find(separator), text.size());
  auto piece = engine::Trim(text.substr(0, end));
  text.remove_prefix(std::min(end + 1, text.size()));
  return piece;
}

std::optional<BingoData> ReadPattern(std::string_view text, const CardGrid& grid) {
  BingoData pattern;
  for (int row = 0; !text.empty();) {
    auto cells = TakePiece(text, ',');
    // Skipped without counting a row, so a doubled comma doesn't push the later rows down.
    if (cells.empty()) continue;
    for (int column = 0; column < int(cells.size()); ++column) {
      if (cells[column] == 'O') continue;
      // An O past the edge passes, but one X there rejects the whole pattern: with 5 columns,
      // "XOOOOX" fails at column 5.
      if (cells[column] != 'X' || column >= grid.columns || row >= grid.rows) return {};
      pattern.m_patternCells.push_back({column, row});
      pattern.m_bits |= grid.Bit(column, row);
    }
    ++row;
  }
  if ((pattern.m_bits & ~grid.CentreBit()) == 0) return {};  // every card would have it at once
  return pattern;
}

CellBits CellsThatCount(const CardData& card, const CardGrid& grid) {
  CellBits bits = 0;
  for (auto& column : card.m_cells)
    for (auto& cell : column)
      if (cell.CountsForBingo()) bits |= grid.Bit(cell.m_column, cell.m_row);
  return bits;
}

}  // namespace

BingoValidator::BingoValidator(std::string_view patterns, const CardGrid& grid) : m_grid(grid) {
  while (!patterns.empty()) {
    auto text = TakePiece(patterns, ';');
    if (auto pattern = ReadPattern(text, grid)) {
      m_patterns.push_back(std::make_shared<BingoData>(std::move(*pattern)));
    } else {
      // An empty piece between two separators ends here too, as it has no cells.
      engine::LogError("Invalid pattern: {}", text);
    }
  }
}

BingoList BingoValidator::ValidateBingo(const CardData& card) const {
  CellBits cells = CellsThatCount(card, m_grid);
  BingoList bingos;
  // Patterns go first because CardData::UpdateBingoCount cuts a list that is too long at its end.
  for (auto& pattern : m_patterns)
    if ((pattern->m_bits & ~cells) == 0) bingos.push_back(pattern);
  for (auto& single : SingleCells(card, true)) bingos.push_back(single);
  return bingos;
}

BingoList BingoValidator::GetNearBingos(const CardData& card, int maxMissingDaubs) const {
  if (card.IsCardLocked() || maxMissingDaubs < 1) return {};
  CellBits cells = CellsThatCount(card, m_grid);
  BingoList near;
  for (auto& pattern : m_patterns) {
    // If 3 of a pattern's 5 cells count, 2 are missing: near for a limit of 2, but not for 1.
    int missing = std::popcount(pattern->m_bits & ~cells);
    if (missing >= 1 && missing <= maxMissingDaubs) near.push_back(pattern);
  }
  for (auto& single : SingleCells(card, false)) near.push_back(single);
  return near;
}

BingoList BingoValidator::SingleCells(const CardData& card, bool daubed) const {
  BingoList singles;
  for (auto& column : card.m_cells) {
    for (auto& cell : column) {
      if (!cell.m_instantBingo || cell.IsDaubed() != daubed) continue;
      Coordinate place{cell.m_column, cell.m_row};
      singles.push_back(std::make_shared<BingoData>(BingoData{{place}, m_grid.Bit(place), true}));
    }
  }
  return singles;
}
