// Which pixels of a picture nothing can be seen through.
#pragma once
#include <algorithm>
#include <cmath>
#include <utility>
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
  // Of a part of the picture, the rows around its middle that are opaque: where the first begins, and the last ends.
  // What is mixed into them, so many texels around, is opaque, too.
  std::pair<float, float> FindRows(float left, float right, float top, float bottom, int reach) const {
    const int firstColumn = int(left) - reach, endColumn = int(std::ceil(right)) + reach;
    int first = int((top + bottom) / 2), end = first;
    while (first >= int(top) - reach && HasRow(first, firstColumn, endColumn)) --first;
    while (end <= int(std::ceil(bottom)) + reach && HasRow(end, firstColumn, endColumn)) ++end;
    return {std::max(top, float(first + 1 + reach)), std::min(bottom, float(end - reach))};
  }

 private:
  bool HasRow(int row, int first, int end) const {
    if (row < 0 || row >= m_height || first < 0 || end > m_width) return false;
    const auto begin = m_are.begin() + long(row) * m_width;
    return std::find(begin + first, begin + end, false) == begin + end;
  }
  int m_width, m_height;
  std::vector<bool> m_are;
};

}  // namespace engine
