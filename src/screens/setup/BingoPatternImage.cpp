/*
 * Draws a bingo pattern as one sprite for each X in a text whose rows are parted by commas.
 * Parsing fills the rows and the width of the widest one, then asks for a rebuild, in which
 * OnFillMesh turns the marks into quads.
 */
#include "screens/setup/BingoPatternImage.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/draw/Canvas.h"

COMPONENT_FIELDS(BingoPatternImage, m_bingoPatternString)

void BingoPatternImage::SetBingoPatternString(std::string pattern) {
  m_bingoPatternString = std::move(pattern);
  ParseBingoPattern();
}

void BingoPatternImage::OnEnable() {
  // The text may have been set as a component field without the setter, so it is parsed here too.
  ParseBingoPattern();
  Image::OnEnable();
}

void BingoPatternImage::ParseBingoPattern() {
  m_bingoPattern.clear();
  m_cardWidth = 0;
  for (std::size_t from = 0; from <= m_bingoPatternString.size();) {
    // Without another comma the row runs to the end of the text, and the step past it ends the
    // loop.
    const std::size_t to = std::min(m_bingoPatternString.find(',', from), m_bingoPatternString.size());
    std::string row(engine::Trim(std::string_view(m_bingoPatternString).substr(from, to - from)));
    m_cardWidth = std::max(m_cardWidth, int(row.size()));
    if (!row.empty()) m_bingoPattern.push_back(std::move(row));
    from = to + 1;
  }
  MarkForRebuilding();
}

void BingoPatternImage::OnFillMesh(engine::Mesh& mesh) {
  // An empty pattern would also make the cell size divide by zero.
  if (m_bingoPattern.empty() || !GetSprite()) return;
  engine::Rect place = GetPixelRect(*this);
  engine::Vec2 cell{place.width / float(m_cardWidth), place.height / float(GetCardHeight())};
  if (PreservesAspect()) {
    // Square cells, centred: 5 by 5 in a place of 100 by 60 gives cells of 12 and moves x by 20.
    cell.x = cell.y = std::min(cell.x, cell.y);
    place.x += (place.width - cell.x * float(m_cardWidth)) / 2;
    place.y += (place.height - cell.y * float(GetCardHeight())) / 2;
  }
  for (int row = 0; row < GetCardHeight(); ++row) {
    const std::string& marks = m_bingoPattern[std::size_t(GetCardHeight() - 1 - row)];  // from the bottom up
    for (std::size_t column = 0; column < marks.size(); ++column) {
      if (marks[column] != 'X') continue;
      mesh.AddQuad({place.x + float(column) * cell.x, place.y + float(row) * cell.y, cell.x, cell.y}, GetSprite()->uv,
                   GetColor(), GetColor());
    }
  }
}
