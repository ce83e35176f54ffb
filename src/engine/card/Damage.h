// Which parts of the picture are no longer true, in tiles of 64 pixels. Only these are painted again.
#pragma once
#include <algorithm>
#include <climits>
#include <vector>

#include "engine/card/Shape.h"

namespace engine {

// Something has come, gone or changed its place in the order of drawing.
struct OrderChange {
  int begin, end;  // the ranks that others have now
  int shift;       // of those behind
  // The rank now of what had that one. What is between is counted as just below them.
  int Find(int rank) const { return rank < begin ? rank : rank < end ? begin - 1 : rank + shift; }
  int FindLast(int rank) const { return rank < begin ? rank : std::max(rank, end - 1) + shift; }  // as just above
};

class Damage {
 public:
  void SetSize(int width, int height);  // of the picture, all of which is to be painted then
  // The rank in the order of drawing of what is added from now on.
  void SetRank(int rank) { m_rank = m_lastRank = rank; }
  void AddAll();
  void Add(const Shape& shape);
  void AddGone(const Shape& shape);  // which had any rank, from this one on
  void AddDifference(const Shape& before, const Shape& after);
  void AddBelow(int rank, const Damage& other);  // of the same size
  // Nothing can be seen through this: what has changed only below it needs no painting.
  void Hide(int rank, const Box& cover);
  bool IsEmpty() const { return m_count == 0; }
  void NoteOrder(const OrderChange& change);
  const std::vector<OrderChange>& GetOrder() const { return m_order; }
  std::vector<int> FindRanks() const;                            // of each tile that has changed, the lowest one
  std::vector<Area> Take();                                      // a few areas that cover it, side by side
  std::vector<Area> TakeWithin(const std::vector<Area>& areas);  // the same of a part, which damage of this size gave

 private:
  static constexpr int kWhole = INT_MAX;
  struct Tile {
    int lowest = kWhole, highest = -1;  // ranks that have changed there; the highest may be any
    int hidden = kWhole;                // the lowest one, where that can't be seen
    bool IsWhole() const { return lowest == kWhole; }
  };
  void Mark(Tile& tile, int lowest, int highest) {
    m_count += tile.IsWhole();
    tile.lowest = std::min(tile.lowest, lowest), tile.highest = std::max(tile.highest, highest);
  }
  void AddPair(const Shape& shape, std::size_t firstIndex);
  template <class Act>
  void ForTiles(const std::vector<Area>& areas, const Act& act) const;
  int m_width = 0, m_height = 0;  // in pixels
  int m_columns = 0, m_rows = 0;  // of tiles
  int m_cut = 0;                  // what the first row lacks
  std::vector<Tile> m_tiles;      // row by row
  int m_count = 0;
  int m_rank = 0, m_lastRank = 0;  // of what is added now: between these
  std::vector<OrderChange> m_order;
};

}  // namespace engine
