// Which parts of the picture are no longer true, in tiles of 64 pixels. Only these are painted again.
#pragma once
#include <algorithm>
#include <climits>
#include <vector>

namespace engine {

struct Shape;

// Pixels from the upper left corner.
struct Area {
  int left, top, right, bottom;
  int GetSize() const { return (right - left) * (bottom - top); }
  friend bool operator==(const Area&, const Area&) = default;
};

class Damage {
 public:
  void SetSize(int width, int height);  // of the picture, all of which is to be painted then
  // The place of what is added from now on: how much is drawn before it.
  void SetPlace(int place) { m_place = place; }
  void AddAll();
  void Add(const Shape& shape);
  void AddDifference(const Shape& before, const Shape& after);
  void AddBelow(int place, const Damage& other);  // of the same size
  void Remove(const std::vector<Area>& areas);    // that were taken from damage of this size
  Damage CutOut(const std::vector<Area>& areas) const;
  bool IsEmpty() const { return m_count == 0; }
  // Other things are drawn in that place than before, or in another order.
  void NoteOrder() { m_order = std::min(m_order, m_place); }
  int GetOrder() const { return m_order; }  // the first place that is so
  int FindPlace(float share) const;         // only that share of the tiles has changed in places below
  std::vector<Area> Take();                 // a few areas that cover it, side by side

 private:
  static constexpr int kWhole = INT_MAX;
  void Mark(int& tile, int place) {
    m_count += tile == kWhole;
    tile = std::min(tile, place);
  }
  void AddPair(const Shape& shape, std::size_t firstIndex);
  template <class Act>
  void ForTiles(const std::vector<Area>& areas, const Act& act) const;
  int m_width = 0, m_height = 0;  // in pixels
  int m_columns = 0, m_rows = 0;  // of tiles
  int m_cut = 0;                  // what the first row lacks
  std::vector<int> m_tiles;       // row by row, the lowest place that has changed there
  int m_count = 0, m_place = 0, m_order = kWhole;
};

}  // namespace engine
