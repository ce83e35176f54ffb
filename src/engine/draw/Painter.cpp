#include "engine/draw/Painter.h"

#include <algorithm>

#include "engine/card/Display.h"
#include "engine/draw/CanvasItems.h"

namespace engine {
namespace {

// What shares a page becomes one draw call, also when others lie between: it may go before them unless it covers them.
class Painter {
 public:
  explicit Painter(Display& display) : m_display(display) {}
  ~Painter() { Draw(); }
  // Without what lies below one of the covers.
  void Add(const CanvasItem& item, std::span<const Box> covers) {
    auto& [page, vertices, indices] = item.shape;
    const auto isHidden = [&](const Box& box) {
      return std::ranges::any_of(covers, [&](const Box& cover) { return cover.Holds(box); });
    };
    const bool isPartlyHidden =
        std::ranges::any_of(covers, [&](const Box& cover) { return cover.Touches(item.GetBox()); });
    if (isPartlyHidden && isHidden(item.GetBox())) return;
    const bool blends = !item.isSolid;
    if (!m_hasFlushed && !m_calls.empty() && IsLargeAndCrooked(item)) {
      Draw();
      m_display.Flush();
      m_hasFlushed = true;
    }
    auto fits = [&](const Call& call) { return call.page == page && call.blends == blends; };
    auto call = m_calls.rbegin();
    while (call != m_calls.rend() && !fits(*call) && !call->Touches(item)) ++call;
    if (call == m_calls.rend() || !fits(*call)) {
      m_calls.push_back({page, blends});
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
    call->items.push_back(&item);
  }

 private:
  struct Call {
    Page page;
    bool blends;
    std::vector<ScreenVertex> vertices;
    std::vector<const CanvasItem*> items;
    bool Touches(const CanvasItem& item) const {
      return std::ranges::any_of(items, [&](auto* own) {
        return own->left < item.right && own->right > item.left && own->top < item.bottom && own->bottom > item.top;
      });
    }
  };
  // Such as rays that turn. Software would draw slowly whatever lies below it, unless that has been drawn before.
  static bool IsLargeAndCrooked(const CanvasItem& item) {
    constexpr float kLarge = 60'000;  // pixels: to wait for what lies below has its price, too
    auto& [page, vertices, indices] = item.shape;
    const ScreenVertex &a = vertices[std::size_t(indices[0])], &b = vertices[std::size_t(indices[1])];
    return item.GetBox().GetSize() >= kLarge && a.x != b.x && a.y != b.y;
  }
  void Draw() {
    for (auto& call : m_calls) m_display.Draw(call.page, call.vertices, call.blends);
    m_calls.clear();
  }

  Display& m_display;
  std::vector<Call> m_calls;
  bool m_hasFlushed = false;
};

// A pixel is covered once its middle is.
bool Covers(const CanvasItem& item, const Area& area) {
  constexpr float kNearly = 0.4f;
  return item.isSolid && item.left <= float(area.left) + kNearly && item.right >= float(area.right) - kNearly &&
         item.top <= float(area.top) + kNearly && item.bottom >= float(area.bottom) - kNearly;
}

}  // namespace

void PaintArea(Display& display, const Area& area, std::span<const Seen> all, Below below) {
  std::vector<const CanvasItem*> items;
  bool isCovered = false;
  for (auto& [place, item] : all) {
    if (item->right <= float(area.left) || item->left >= float(area.right) || item->bottom <= float(area.top) ||
        item->top >= float(area.bottom))
      continue;
    if (Covers(*item, area)) items.clear(), isCovered = true;  // nobody sees what lies below
    items.push_back(item);
  }
  display.BeginArea(area);
  if (below != Below::Ground && !isCovered) display.Clear(below == Below::Nothing ? 0 : 1);
  Painter painter(display);
  std::vector<Box> covers;  // from the front to the back
  std::vector<std::size_t> above;
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    above.push_back(covers.size());
    if ((*item)->solid.GetSize() > 0) covers.push_back((*item)->solid);
  }
  for (auto* item : items) {
    painter.Add(*item, std::span(covers).first(above.back()));
    above.pop_back();
  }
}

}  // namespace engine
