#include "engine/card/Painter.h"

#include <algorithm>

#include "engine/card/Display.h"

namespace engine {
namespace {

constexpr float kLarge = 60'000;  // pixels: each draw call has its price, and waiting for what lies below another one

// Such as rays that turn. Software would draw slowly whatever else there is in the same place, unless each is drawn on
// its own.
bool IsLargeAndCrooked(const Look& look) {
  auto& [page, vertices, indices] = look.shape;
  const ScreenVertex &a = vertices[std::size_t(indices[0])], &b = vertices[std::size_t(indices[1])];
  return look.box.GetSize() >= kLarge && a.x != b.x && a.y != b.y;
}

Box FindBox(const Area& area) { return {float(area.left), float(area.top), float(area.right), float(area.bottom)}; }

// Where such a thing lies over several areas, one around all of them is painted sooner, unless it is much larger.
void JoinBelowRays(std::vector<Area>& areas, std::span<const Seen> all) {
  constexpr int kAreaCost = 100'000;  // in pixels
  Area around = areas.front();
  int more = kAreaCost;
  for (auto& area : areas) around = Join(around, area), more -= area.GetSize() + kAreaCost;
  if (more + around.GetSize() > 0) return;
  const auto isSplit = [&](const Seen& seen) {
    const auto touches = [&](const Area& area) { return seen.look->box.Touches(FindBox(area)); };
    return IsLargeAndCrooked(*seen.look) && std::ranges::count_if(areas, touches) > 1;
  };
  if (std::ranges::any_of(all, isSplit)) areas = {around};
}

// What shares a page becomes one draw call, also when others lie between: it may go before them unless it covers them.
class Painter {
 public:
  explicit Painter(Display& display) : m_display(display) {}
  ~Painter() { Draw(); }
  // Without what lies below one of the covers.
  void Add(const Look& look, std::span<const Box> covers) {
    auto& [page, vertices, indices] = look.shape;
    const auto isHidden = [&](const Box& box) {
      return std::ranges::any_of(covers, [&](const Box& cover) { return cover.Holds(box); });
    };
    const bool isPartlyHidden = std::ranges::any_of(covers, [&](const Box& cover) { return cover.Touches(look.box); });
    if (isPartlyHidden && isHidden(look.box)) return;
    const bool blends = !look.isSolid;
    const bool isPlain = look.isPlain && look.box.GetSize() >= kLarge;
    const bool isAlone = m_flushes < kMostFlushes && IsLargeAndCrooked(look);
    if (isAlone && !m_calls.empty()) Flush();
    auto fits = [&](const Call& call) {
      return call.page == page && call.blends == blends && (call.isPlain ? look.isPlain : !isPlain);
    };
    auto call = m_calls.rbegin();
    while (call != m_calls.rend() && !fits(*call) && !call->Touches(look)) ++call;
    if (call == m_calls.rend() || !fits(*call)) {
      m_calls.push_back({page, blends, isPlain});
      call = m_calls.rbegin();
    }
    for (std::size_t i = 0; i < indices.size(); i += 6) {  // pairs of triangles, see Card.h
      const std::size_t begin = call->vertices.size();
      for (std::size_t k = i; k < std::min(i + 6, indices.size()); ++k)
        call->vertices.push_back(vertices[std::size_t(indices[k])]);
      if (isPartlyHidden) {
        const std::span pair(call->vertices.begin() + long(begin), call->vertices.end());
        const auto [left, right] = std::ranges::minmax(pair, {}, &ScreenVertex::x);
        const auto [top, bottom] = std::ranges::minmax(pair, {}, &ScreenVertex::y);
        if (isHidden({left.x, top.y, right.x, bottom.y})) call->vertices.resize(begin);
      }
    }
    if (call->vertices.size() % 6) call->vertices.insert(call->vertices.end(), 3, call->vertices.back());
    call->looks.push_back(&look);
    if (isAlone) Flush();
  }

 private:
  struct Call {
    Page page;
    bool blends, isPlain;
    std::vector<ScreenVertex> vertices;
    std::vector<const Look*> looks;
    bool Touches(const Look& look) const {
      return std::ranges::any_of(looks, [&](auto* own) { return own->box.Touches(look.box); });
    }
  };

  void Flush() {
    Draw();
    m_display.Flush();
    ++m_flushes;
  }
  void Draw() {
    for (auto& call : m_calls) m_display.Draw(call.page, call.vertices, call.blends);
    m_calls.clear();
  }

  Display& m_display;
  std::vector<Call> m_calls;
  static constexpr int kMostFlushes = 6;
  int m_flushes = 0;
};

}  // namespace

void PaintArea(Display& display, const Area& area, std::span<const Seen> all, Below below) {
  const Box around = FindBox(area);
  std::vector<const Look*> looks;
  for (auto& [rank, look] : all)
    if (look->box.Touches(around)) looks.push_back(look);
  display.BeginArea(area);
  if (below != Below::Ground) display.Clear(below == Below::Nothing ? 0 : 1);
  Painter painter(display);
  std::vector<Box> covers;  // from the front to the back
  std::vector<std::size_t> above;
  for (auto look = looks.rbegin(); look != looks.rend(); ++look) {
    above.push_back(covers.size());
    if ((*look)->solid.GetSize() > 0) covers.push_back((*look)->solid);
  }
  for (auto* look : looks) {
    painter.Add(*look, std::span(covers).first(above.back()));
    above.pop_back();
  }
}

bool PaintDamaged(Display& display, std::span<const Seen> all) {
  for (auto& [rank, look] : all)
    if (look->solid.GetSize() > 0) display.GetDamage().Hide(rank, look->solid);
  Ground& ground = display.GetGround();
  ground.Update(display.GetDamage(), all);
  const auto below = all.first(ground.GetCount()), above = all.subspan(below.size());
  auto areas = display.BeginFrame();
  if (areas.empty()) return false;
  JoinBelowRays(areas, above);
  if (const auto missing = ground.TakeMissing(areas); !missing.empty()) {
    display.DrawOnGround();
    for (const Area& area : missing) PaintArea(display, area, below, Below::Black);
  }
  display.DrawOnPicture();
  if (!below.empty()) display.CopyGround(areas);
  for (const Area& area : areas) PaintArea(display, area, above, below.empty() ? Below::Black : Below::Ground);
  display.EndFrame();
  return true;
}

}  // namespace engine
