// Which pixels of a picture nothing can be seen through.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/draw/Texture.h"

namespace engine {

class OpaqueTexels {
 public:
  explicit OpaqueTexels(const Pixels& picture) : m_width(picture.width), m_height(picture.height) {
    m_are.reserve(picture.argb.size());
    for (std::uint32_t pixel : picture.argb) m_are.push_back(pixel >> 24 == 255);
  }
  int GetWidth() const { return m_width; }
  int GetHeight() const { return m_height; }
  // Whether all of a row are, from one column up to before another. None is beyond the picture.
  bool HasRow(int row, int first, int end) const {
    if (row < 0 || row >= m_height || first < 0 || end > m_width) return false;
    const auto begin = m_are.begin() + long(row) * m_width;
    return std::find(begin + first, begin + end, false) == begin + end;
  }

 private:
  int m_width, m_height;
  std::vector<bool> m_are;
};

}  // namespace engine
