// Which pixels of a picture nothing can be seen through.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/card/Picture.h"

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
    const Area all{int(left) - reach, int(top) - reach, int(std::ceil(right)) + reach, int(std::ceil(bottom)) + reach};
    const auto [first, end] = FindRowsIn(all);
    return {std::max(top, float(first + reach)), std::min(bottom, float(end - reach))};
  }

 private:
  // Each part is asked for again whenever it moves.
  std::pair<int, int> FindRowsIn(const Area& all) const {
    std::uint64_t key = 0;
    for (int side : {all.left, all.top, all.right, all.bottom}) key = key << 16 | std::uint16_t(side);
    const auto [found, isNew] = m_found.try_emplace(key);
    if (!isNew) return found->second;
    int first = (all.top + all.bottom) / 2, end = first;
    while (first > all.top && HasRow(first - 1, all.left, all.right)) --first;
    while (end < all.bottom && HasRow(end, all.left, all.right)) ++end;
    return found->second = {first, end};
  }
  bool HasRow(int row, int first, int end) const {
    if (row < 0 || row >= m_height || first < 0 || end > m_width) return false;
    const auto begin = m_are.begin() + long(row) * m_width;
    return std::find(begin + first, begin + end, false) == begin + end;
  }
  int m_width, m_height;
  std::vector<bool> m_are;
  mutable std::unordered_map<std::uint64_t, std::pair<int, int>> m_found;
};

}  // namespace engine
