#include "engine/card/Look.h"

#include <algorithm>

namespace engine {
namespace {

bool IsUprightRectangle(const Shape& shape) {
  if (shape.vertices.size() != 4 || shape.indices.size() != 6) return false;
  const auto &a = shape.vertices[0], &b = shape.vertices[1], &c = shape.vertices[2], &d = shape.vertices[3];
  return (a.x == b.x && b.y == c.y && c.x == d.x && d.y == a.y) ||
         (a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x);
}

// The largest upright part of a shape that nothing can be seen through, of those that stand below each other: the
// middle of what is sliced. `picture` is the copy of the texture that is drawn, of half the size for each level.
Box FindSolidPart(const Shape& shape, const OpaqueTexels& opaque, const CardTexture::Level& picture, int level) {
  constexpr std::size_t kMost = 2 * 9 * 6;  // what is sliced, with its shadow
  std::vector<Box> found;
  if (shape.indices.size() > kMost) return {};
  for (std::size_t i = 0; i + 5 < shape.indices.size(); i += 6) {
    const ScreenVertex* corners[6];
    for (std::size_t k = 0; k < 6; ++k) corners[k] = &shape.vertices[std::size_t(shape.indices[i + k])];
    const auto [low, high] = std::ranges::minmax(corners, {}, [](auto* v) { return v->x + v->y; });
    const Box box{low->x, low->y, high->x, high->y};
    const bool isSolid = std::ranges::all_of(corners, [&](auto* v) {
      return v->a == 255 && (v->x == box.left || v->x == box.right) && (v->y == box.top || v->y == box.bottom);
    });
    if (!isSolid || box.GetSize() <= 0 || low->v >= high->v || low->u > high->u) continue;
    const auto texel = [](float at, float origin, float size, int texels) {
      return (at - origin) / size * float(texels);
    };
    const float left = texel(low->u, picture.uvOrigin.x, picture.uvSize.x, opaque.GetWidth());
    const float right = texel(high->u, picture.uvOrigin.x, picture.uvSize.x, opaque.GetWidth());
    const float top = texel(low->v, picture.uvOrigin.y, picture.uvSize.y, opaque.GetHeight());
    const float bottom = texel(high->v, picture.uvOrigin.y, picture.uvSize.y, opaque.GetHeight());
    const auto [first, end] = opaque.FindRows(left, right, top, bottom, 2 << level);
    const float pixels = (box.bottom - box.top) / (bottom - top);  // of a texel
    const Box solid{box.left, box.top + (first - top) * pixels, box.right, box.bottom - (bottom - end) * pixels};
    if (solid.bottom <= solid.top) continue;
    const auto isNext = [&](const Box& other) {
      return other.left == solid.left && other.right == solid.right && other.top <= solid.bottom &&
             other.bottom >= solid.top;
    };
    auto next = std::ranges::find_if(found, isNext);
    if (next == found.end()) {
      found.push_back(solid);
    } else {
      next->top = std::min(next->top, solid.top), next->bottom = std::max(next->bottom, solid.bottom);
    }
  }
  return found.empty() ? Box() : std::ranges::max(found, {}, &Box::GetSize);
}

}  // namespace

void Look::Measure() {
  const auto [farLeft, farRight] = std::ranges::minmax(shape.vertices, {}, &ScreenVertex::x);
  const auto [highest, lowest] = std::ranges::minmax(shape.vertices, {}, &ScreenVertex::y);
  box = {farLeft.x, highest.y, farRight.x, lowest.y};
  isPlain = HasNoPicture(shape.vertices);
}

void Look::FindSolid(bool isOpaque, const OpaqueTexels* opaque, const CardTexture::Level& picture, int level) {
  constexpr float kWorthwhile = 8000;  // pixels
  isSolid = isOpaque && IsUprightRectangle(shape);
  solid = isSolid ? box : opaque && box.GetSize() > kWorthwhile ? FindSolidPart(shape, *opaque, picture, level) : Box();
  if (solid.GetSize() < kWorthwhile) solid = {};
}

void Look::Move(Vec2 way) {
  for (auto& vertex : shape.vertices) vertex.x += way.x, vertex.y += way.y;
  box = box.Moved(way.x, way.y);
  solid = solid.Moved(way.x, way.y);
}

}  // namespace engine
