/*
 * Keeps track of which tiles of the picture have to be painted again, and turns them into a few
 * rectangles. The Add methods mark the tiles that shapes touch, with the range of ranks in which
 * something changed there. Hide takes back tiles that a cover conceals, and NoteOrder renumbers
 * the ranks when the order changes. Take then hands out the areas in pixels and starts again from
 * nothing, while TakeWithin takes just a part and leaves the rest marked. SetSize has to come
 * first, since it lays out the tiles.
 */
#include "engine/card/Damage.h"

#include <cmath>
#include <cstring>
#include <utility>

namespace engine {
namespace {

// Software paints in these tiles, too, from the lower left corner, and rounds colours a bit differently from tile to
// tile.
constexpr int kTile = 64;
// Each area is painted on its own. What that costs beyond its pixels, in tiles, and how many there are at most.
constexpr int kAreaCost = 6;
constexpr std::size_t kMostAreas = 4, kMostOnTheWay = 16;

bool Overlap(const Area& a, const Area& b) {
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

// Joins the two areas that cost least together; false when it is better to leave them. Those that overlap can't stay.
bool JoinNearest(std::vector<Area>& areas, std::size_t most) {
  // With more areas than allowed, any price will do. Otherwise two single tiles in a row with 5
  // between them are joined, as that adds 5 to paint; with 6 between them they stay apart.
  int least = areas.size() > most ? INT_MAX : kAreaCost;
  std::size_t first = 0, second = 0;
  for (std::size_t i = 0; i < areas.size(); ++i) {
    for (std::size_t j = i + 1; j < areas.size(); ++j) {
      const int more = Overlap(areas[i], areas[j])
                           ? INT_MIN
                           : Join(areas[i], areas[j]).GetSize() - areas[i].GetSize() - areas[j].GetSize();
      if (more < least) least = more, first = i, second = j;
    }
  }
  if (first == second) return false;
  areas[first] = Join(areas[first], areas[second]);
  areas.erase(areas.begin() + long(second));
  return true;
}

}  // namespace

void Damage::SetSize(int width, int height) {
  m_width = width, m_height = height;
  m_columns = (width + kTile - 1) / kTile, m_rows = (height + kTile - 1) / kTile;
  // Tiles are aligned to the lower edge, so the top row is the one cut off. A height of 1,080
  // takes 17 rows, or 1,088 pixels, and the cut is 8; it is added to each y before dividing by 64.
  m_cut = m_rows * kTile - height;
  AddAll();
}

void Damage::AddAll() {
  m_tiles.resize(std::size_t(m_columns) * std::size_t(m_rows));
  for (Tile& tile : m_tiles) Mark(tile, m_rank, kWhole);
}

// Triangles mostly come in pairs that are rectangles, see Card.h.
constexpr std::size_t kPair = 6;

void Damage::AddPair(const Shape& shape, std::size_t firstIndex) {
  float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
  for (std::size_t i = firstIndex; i < std::min(firstIndex + kPair, shape.indices.size()); ++i) {
    const ScreenVertex& corner = shape.vertices[std::size_t(shape.indices[i])];
    left = std::min(left, corner.x), right = std::max(right, corner.x);
    top = std::min(top, corner.y), bottom = std::max(bottom, corner.y);
  }
  // Clamped before the conversion, since a float far outside the range of int has no defined
  // result.
  auto tile = [](float pixel, int count) { return int(std::clamp(pixel / kTile, -1.f, float(count))); };
  // Must come before the rounding: -10 / 64 is cut to 0, and a shape left of the picture would
  // mark the first column. The same goes for a bottom of -5, which the cut of 8 would lift to 3.
  if (right < 0 || bottom < 0) return;
  top += float(m_cut), bottom += float(m_cut);
  const int lastColumn = std::min(tile(right, m_columns), m_columns - 1);
  const int lastRow = std::min(tile(bottom, m_rows), m_rows - 1);
  const int firstColumn = std::max(tile(left, m_columns), 0);
  for (int row = std::max(tile(top, m_rows), 0); row <= lastRow; ++row) {
    for (int column = firstColumn; column <= lastColumn; ++column)
      Mark(m_tiles[std::size_t(row) * std::size_t(m_columns) + std::size_t(column)], m_rank, m_lastRank);
  }
}

void Damage::Add(const Shape& shape) {
  for (std::size_t i = 0; i < shape.indices.size(); i += kPair) AddPair(shape, i);
}

// For a shape that is no longer there. With kWhole its tiles get no definite highest rank, and
// NoteOrder leaves that as it is.
void Damage::AddGone(const Shape& shape) {
  const int last = std::exchange(m_lastRank, kWhole);
  Add(shape);
  m_lastRank = last;
}

// Compares pair by pair in order and marks both the old and the new place of each that differs. A
// pair inserted in front shifts the others, so these count as changed too.
void Damage::AddDifference(const Shape& before, const Shape& after) {
  if (before.page != after.page) return Add(before), Add(after);
  const auto isSame = [](const ScreenVertex& a, const ScreenVertex& b) { return !std::memcmp(&a, &b, sizeof a); };
  const std::size_t old = before.indices.size(), now = after.indices.size();
  for (std::size_t i = 0; i < std::max(old, now); i += kPair) {
    const std::size_t end = std::min(i + kPair, now);
    // From 12 indices to 18, the third pair exists only afterwards and is added from there alone.
    // A last group of another length counts as different, which also keeps the loop below within
    // both lists.
    bool isDifferent = i >= old || i >= now || end != std::min(i + kPair, old);
    for (std::size_t k = i; k < end && !isDifferent; ++k)
      isDifferent =
          !isSame(before.vertices[std::size_t(before.indices[k])], after.vertices[std::size_t(after.indices[k])]);
    if (!isDifferent) continue;
    if (i < old) AddPair(before, i);
    if (i < now) AddPair(after, i);
  }
}

// Both need the same size, as tiles are matched by index. Tiles that Hide has taken back in the
// other one count too, through their hidden rank.
void Damage::AddBelow(int rank, const Damage& other) {
  for (std::size_t i = 0; i < m_tiles.size(); ++i)
    if (std::min(other.m_tiles[i].lowest, other.m_tiles[i].hidden) < rank) Mark(m_tiles[i], 0, 0);
}

// Rounds inwards, so that only tiles covered in full are taken back: a cover from 10 to 200
// conceals columns 1 and 2, not 0 or 3.
void Damage::Hide(int rank, const Box& cover) {
  const int left = int(std::ceil(cover.left / kTile)), right = int(std::floor(cover.right / kTile));
  const int top = int(std::ceil((cover.top + float(m_cut)) / kTile));
  const int bottom = int(std::floor((cover.bottom + float(m_cut)) / kTile));
  for (int row = std::max(top, 0); row < std::min(bottom, m_rows); ++row) {
    for (int column = std::max(left, 0); column < std::min(right, m_columns); ++column) {
      Tile& tile = m_tiles[std::size_t(row) * std::size_t(m_columns) + std::size_t(column)];
      // A change at the cover's own rank or above it is still visible, so such a tile stays
      // marked.
      if (tile.IsWhole() || tile.highest >= rank) continue;
      tile = {.hidden = std::min(tile.lowest, tile.hidden)};
      --m_count;
    }
  }
}

// Takes areas in pixels, which have to lie within the picture, as the index isn't checked. Where
// areas overlap, a tile is visited more than once.
template <class Act>
void Damage::ForTiles(const std::vector<Area>& areas, const Act& act) const {
  for (auto& area : areas)
    for (int row = (area.top + m_cut) / kTile; row * kTile < area.bottom + m_cut; ++row)
      for (int column = area.left / kTile; column * kTile < area.right; ++column)
        act(std::size_t(row) * std::size_t(m_columns) + std::size_t(column));
}

void Damage::NoteOrder(const OrderChange& change) {
  m_order.push_back(change);
  for (Tile& tile : m_tiles) {
    if (tile.IsWhole()) continue;
    tile.lowest = change.Find(tile.lowest);
    if (tile.highest != kWhole) tile.highest = change.FindLast(tile.highest);
  }
}

// One rank for each marked tile, in the order of the tiles and with repeats.
std::vector<int> Damage::FindRanks() const {
  std::vector<int> ranks;
  for (const Tile& tile : m_tiles)
    if (!tile.IsWhole()) ranks.push_back(tile.lowest);
  return ranks;
}

std::vector<Area> Damage::Take() {
  std::vector<Area> areas;  // in tiles
  const bool isAll = m_count == int(m_tiles.size());
  if (isAll) areas.push_back({0, 0, m_columns, m_rows});
  for (int row = 0; row < m_rows && m_count > 0 && !isAll; ++row) {
    const Tile* tiles = &m_tiles[std::size_t(row) * std::size_t(m_columns)];
    for (int column = 0; column < m_columns; ++column) {
      if (tiles[column].IsWhole()) continue;
      const int left = column;
      while (column < m_columns && !tiles[column].IsWhole()) ++column;
      // Looks for an area with the same columns that ends where this row begins, whatever its top.
      // Columns 2 to 4 in rows 3 and 4 thus become one area instead of two.
      auto above = std::ranges::find(areas, Area{left, 0, column, row}, [](Area area) {
        area.top = 0;
        return area;
      });
      above != areas.end() ? void(above->bottom = row + 1) : areas.push_back({left, row, column, row + 1});
      if (areas.size() > kMostOnTheWay) JoinNearest(areas, kMostOnTheWay);
    }
  }
  // A joined area may overlap a third, so this goes on until nothing overlaps, at most four are
  // left, and no join is cheap enough.
  while (JoinNearest(areas, kMostAreas)) {
  }
  for (Area& area : areas) {
    // Back to pixels: with a cut of 8, row 0 would begin at -8 and is held at 0, while row 16 ends
    // at 1,080.
    area = {area.left * kTile, std::max(area.top * kTile - m_cut, 0), std::min(area.right * kTile, m_width),
            area.bottom * kTile - m_cut};
  }
  std::ranges::fill(m_tiles, Tile());
  m_count = m_rank = m_lastRank = 0;
  m_order.clear();
  return areas;
}

// A second Damage does the joining. SetSize marks all of its tiles, so the first Take is there to
// empty it.
std::vector<Area> Damage::TakeWithin(const std::vector<Area>& areas) {
  Damage part;
  part.SetSize(m_width, m_height);
  part.Take();
  ForTiles(areas, [&](std::size_t tile) {
    if (!m_tiles[tile].IsWhole()) part.Mark(part.m_tiles[tile], 0, 0);
  });
  const auto taken = part.Take();
  // Joining may have taken in tiles outside the given areas. They are painted as well, so their
  // marks go too; the exchange counts each tile once.
  ForTiles(taken, [&](std::size_t tile) { m_count -= !std::exchange(m_tiles[tile], {}).IsWhole(); });
  return taken;
}

}  // namespace engine
