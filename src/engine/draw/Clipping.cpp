#include "engine/draw/Clipping.h"

namespace engine {
namespace {

constexpr int kCornerSteps = 6;

// Above 0 on the inner side of the edge from a to b.
float Side(Vec2 a, Vec2 b, float x, float y) { return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x); }

ScreenVertex Mix(const ScreenVertex& p, const ScreenVertex& q, float t) {
  auto mix = [t](auto a, auto b) { return decltype(a)(float(a) + (float(b) - float(a)) * t); };
  return {mix(p.x, q.x), mix(p.y, q.y), mix(p.r, q.r), mix(p.g, q.g),
          mix(p.b, q.b), mix(p.a, q.a), mix(p.u, q.u), mix(p.v, q.v)};
}

using Polygon = std::vector<ScreenVertex>;

// What lies on the inner side of the edge from a to b.
Polygon Cut(const Polygon& shape, Vec2 a, Vec2 b) {
  Polygon out;
  for (std::size_t i = 0; i < shape.size(); ++i) {
    auto &from = shape[i], &to = shape[(i + 1) % shape.size()];
    const float here = Side(a, b, from.x, from.y), there = Side(a, b, to.x, to.y);
    if (here >= 0) out.push_back(from);
    // Always from the inner end, so that both ends of a cut lie exactly side by side.
    if (here >= 0 && there < 0) out.push_back(Mix(from, to, here / (here - there)));
    if (here < 0 && there >= 0) out.push_back(Mix(to, from, there / (there - here)));
  }
  return out;
}

// The part of an upright outline between its round corners, across and down. All of it when it has none.
struct Straight {
  float left = -1e9f, right = 1e9f, top = -1e9f, bottom = 1e9f;
  explicit Straight(const std::vector<Vec2>& outline) {
    if (outline.size() <= 4) return;
    for (std::size_t i = 0; i < outline.size(); ++i) {
      const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
      if (a.y == b.y) left = std::max(left, std::min(a.x, b.x)), right = std::min(right, std::max(a.x, b.x));
      if (a.x == b.x) top = std::max(top, std::min(a.y, b.y)), bottom = std::min(bottom, std::max(a.y, b.y));
    }
  }
  // So that only small pieces of an upright rectangle are cut by a corner, and the others stay rectangles.
  std::vector<Polygon> Split(const Polygon& shape) const {
    const auto [low, high] = std::ranges::minmax(shape, {}, [](auto& v) { return v.x + v.y; });
    const bool isUpright = shape.size() == 4 && std::ranges::all_of(shape, [&, low = low, high = high](auto& v) {
                             return (v.x == low.x || v.x == high.x) && (v.y == low.y || v.y == high.y);
                           });
    if (!isUpright || (low.x >= left && high.x <= right) || (low.y >= top && high.y <= bottom)) return {shape};
    std::vector<Polygon> out;
    const Vec2 down{0, 1}, across{1, 0};
    const auto add = [&](Polygon part) {
      if (part.size() > 2) out.push_back(std::move(part));
    };
    add(Cut(Cut(shape, {0, top}, Vec2{0, top} + across), {0, bottom}, Vec2{0, bottom} - across));
    for (auto& band :
         {Cut(shape, {0, top}, Vec2{0, top} - across), Cut(shape, {0, bottom}, Vec2{0, bottom} + across)}) {
      add(Cut(band, {left, 0}, Vec2{left, 0} + down));
      add(Cut(Cut(band, {left, 0}, Vec2{left, 0} - down), {right, 0}, Vec2{right, 0} + down));
      add(Cut(band, {right, 0}, Vec2{right, 0} - down));
    }
    return out;
  }
};

}  // namespace

std::vector<Vec2> MakeOutline(Rect rect, float corner, const std::function<Vec2(Vec2)>& find) {
  corner = std::min({corner, rect.width / 2, rect.height / 2});
  std::vector<Vec2> outline;
  auto add = [&](float x, float y) {
    const Vec2 point = find({x, y});
    // An edge needs a length to have two sides.
    auto isNear = [&](Vec2 other) { return (point - other).Length() < 0.05f; };
    if (outline.empty() || (!isNear(outline.back()) && !isNear(outline.front()))) outline.push_back(point);
  };
  for (int quarter = 0; quarter < 4; ++quarter) {  // from the upper right corner on, clockwise
    float x = quarter < 2 ? rect.Right() - corner : rect.x + corner;
    float y = quarter % 3 == 0 ? rect.Top() - corner : rect.y + corner;
    int steps = corner > 0 ? kCornerSteps : 0;
    for (int step = 0; step <= steps; ++step) {
      float angle = (float(quarter) + (steps ? float(step) / float(steps) : 0)) * float(M_PI) / 2;
      add(x + corner * std::sin(angle), y + corner * std::cos(angle));
    }
  }
  if (outline.size() < 3) return {};
  // A mirrored one runs the other way round.
  std::size_t half = outline.size() / 2;
  if (Side(outline[0], outline[half / 2 + 1], outline[half].x, outline[half].y) < 0) std::ranges::reverse(outline);
  return outline;
}

bool IsInside(Vec2 point, const std::vector<Vec2>& outline) {
  for (std::size_t i = 0; i < outline.size(); ++i) {
    if (Side(outline[i], outline[(i + 1) % outline.size()], point.x, point.y) < 0) return false;
  }
  return !outline.empty();
}

void ClipTriangles(std::vector<ScreenVertex>& vertices, std::vector<int>& indices, const std::vector<Vec2>& outline) {
  if (outline.empty()) return vertices.clear(), indices.clear();  // a mask without any room shows nothing
  std::vector<std::size_t> cutting;
  for (std::size_t i = 0; i < outline.size(); ++i) {
    Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
    std::size_t inside = 0;
    for (auto& v : vertices) inside += Side(a, b, v.x, v.y) >= 0;
    if (inside == 0) return vertices.clear(), indices.clear();
    if (inside < vertices.size()) cutting.push_back(i);
  }
  if (cutting.empty()) return;

  const Straight straight(outline);
  Polygon kept, shape;
  std::vector<int> order;
  for (std::size_t t = 0; t + 2 < indices.size(); t += 3) {
    shape = {vertices[std::size_t(indices[t])], vertices[std::size_t(indices[t + 1])],
             vertices[std::size_t(indices[t + 2])]};
    // Two triangles that are one rectangle are cut as one, and stay it (see Card.h).
    if (t + 5 < indices.size() && indices[t + 3] == indices[t] && indices[t + 4] == indices[t + 2]) {
      shape.push_back(vertices[std::size_t(indices[t + 5])]);
      t += 3;
    }
    for (Polygon& part : straight.Split(shape)) {
      for (std::size_t edge : cutting) part = Cut(part, outline[edge], outline[(edge + 1) % outline.size()]);
      const int first = int(kept.size());
      kept.insert(kept.end(), part.begin(), part.end());
      for (int i = 2; i < int(part.size()); ++i) order.insert(order.end(), {first, first + i - 1, first + i});
      if (part.size() % 2) order.insert(order.end(), 3, first);  // so that those behind it stay in pairs
    }
  }
  vertices = std::move(kept);
  indices = std::move(order);
}

}  // namespace engine
