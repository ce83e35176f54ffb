// Which parts of the picture are no longer true, in tiles of 64 pixels. Only these are painted again.
#pragma once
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
  void AddAll();
  void Add(const Shape& shape);
  void AddDifference(const Shape& before, const Shape& after);
  bool IsEmpty() const { return m_count == 0; }
  std::vector<Area> Take();  // a few areas that cover it

 private:
  void AddTriangle(const Shape& shape, std::size_t firstIndex);
  int m_width = 0, m_height = 0;  // in pixels
  int m_columns = 0, m_rows = 0;  // of tiles
  int m_cut = 0;                  // what the first row lacks
  std::vector<char> m_tiles;      // row by row
  int m_count = 0;
};

}  // namespace engine
