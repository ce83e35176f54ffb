// What the graphics card draws, and where. All of it counts pixels from the upper left corner.
#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/card/Pages.h"

namespace engine {

struct ScreenVertex {
  float x, y;
  std::uint8_t r, g, b, a;  // premultiplied
  float u, v;
};

// What has only colours takes them all from the same white pixel.
inline bool HasNoPicture(std::span<const ScreenVertex> vertices) {
  return std::ranges::all_of(vertices, [&](auto& one) { return one.u == vertices[0].u && one.v == vertices[0].v; });
}

// Triangles of one page.
struct Shape {
  Page page = 0;
  std::vector<ScreenVertex> vertices;
  std::vector<int> indices;
};

struct Box {
  float left = 0, top = 0, right = 0, bottom = 0;
  float GetSize() const { return (right - left) * (bottom - top); }
  Box Moved(float x, float y) const { return {left + x, top + y, right + x, bottom + y}; }
  bool Touches(const Box& other) const {
    return left < other.right && right > other.left && top < other.bottom && bottom > other.top;
  }
  bool Holds(const Box& other) const {
    constexpr float kNearly = 0.01f;
    return left <= other.left + kNearly && right >= other.right - kNearly && top <= other.top + kNearly &&
           bottom >= other.bottom - kNearly;
  }
};

// Whole pixels.
struct Area {
  int left, top, right, bottom;
  int GetSize() const { return (right - left) * (bottom - top); }
  friend bool operator==(const Area&, const Area&) = default;
};
inline Area Join(const Area& a, const Area& b) {
  return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

struct PixelSize {
  int width = 0, height = 0;
  bool operator==(const PixelSize&) const = default;
};

}  // namespace engine
