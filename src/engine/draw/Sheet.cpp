#include "engine/draw/Sheet.h"

#include <algorithm>

#include "engine/card/Display.h"
#include "engine/card/Painter.h"

namespace engine {

COMPONENT_FIELDS(Sheet)

namespace {

// False, too, when one of them isn't a number (NaN): comparing it with anything is false.
bool IsNear(Vec3 a, Vec3 b, float most) {
  return std::abs(a.x - b.x) < most && std::abs(a.y - b.y) < most && std::abs(a.z - b.z) < most;
}

constexpr float kRounding = 0.002f;  // of places that were found by way of many parents

}  // namespace

// ---------- a frame

void Sheet::Follow() {
  const Matrix before = std::exchange(m_matrix, GetObject().GetWorldMatrix());
  const bool wasMoving = std::exchange(m_isMoving, m_matrix != before);
  m_setsOff = m_isMoving && !wasMoving;
  if (m_isMoving) m_way = m_matrix * before.Inverse();
}

// Since it has been still; what only breathes hasn't.
bool Sheet::HasGrown() const {
  constexpr float kBreath = 0.02f;
  return std::abs(GetSize() - m_stillSize) > kBreath * m_stillSize;
}

bool Sheet::Carries(const Matrix& before, const Matrix& now) const {
  if (!m_isMoving) return before == now;
  const Matrix carried = m_way * before;
  return IsNear(carried.right, now.right, kRounding / 100) && IsNear(carried.up, now.up, kRounding / 100) &&
         IsNear(carried.origin, now.origin, kRounding);
}

void Sheet::Update(const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part, Damage& damage) {
  constexpr float kMostGrowth = 1.25f;  // it would be blurred too much
  const auto items = part.GetItems(all.items);
  if (part.hasChanged || (HasGrown() && !m_setsOff)) m_stillFrames = 0, m_stillSize = GetSize();
  ++m_stillFrames;
  const auto isOutOfView = &Graphic::IsOutOfView;
  // Nobody sees a blur on the way; at rest it goes, also where the page can't be painted anew.
  const bool staysBlurred =
      m_isShown && !m_isExact && !m_isMoving && std::ranges::any_of(items, isOutOfView, &CanvasItem::graphic);
  const bool hasOldLight = part.shines && m_setsOff;
  if (part.hasChanged || staysBlurred || hasOldLight || GetSize() > kMostGrowth * m_matrixThen.right.Flat().Length() ||
      !std::ranges::equal(m_painted, items, {}, {}, &CanvasItem::graphic) ||
      std::ranges::all_of(items, isOutOfView, &CanvasItem::graphic))
    Forget();
  Show(canvas, all, part, damage);
}

void Sheet::Forget() {
  m_paper = nullptr;
  m_painted.clear();
}

bool Sheet::WantsPainting(std::span<const CanvasItem> items) const {
  constexpr std::size_t kWorthwhile = 3;
  constexpr float kSmall = 0.1f;  // what springs up from nothing
  return items.size() >= kWorthwhile && GetSize() > kSmall && (m_painted.empty() || (m_isShown && !m_isExact)) &&
         std::ranges::none_of(items, &Graphic::IsOutOfView, &CanvasItem::graphic);
}

bool Sheet::IsDue(std::span<const CanvasItem> items) const {
  constexpr int kStill = 3;  // frames
  return m_stillFrames > kStill && (m_painted.empty() || !m_isMoving) && WantsPainting(items);
}

// ---------- its page

bool Sheet::Paint(Display& display, const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part) {
  std::vector<CanvasItem> items;
  std::vector<Seen> seen;
  Box box{1e9f, 1e9f, -1e9f, -1e9f};
  const auto own = part.GetItems(all.items);
  items.reserve(own.size());
  for (const CanvasItem& item : own) {
    CanvasItem& copy = items.emplace_back(item);
    all.Project(copy, canvas, part.clip);
    if (copy.look.shape.indices.empty()) continue;
    seen.push_back({0, &copy.look});
    const Box& its = copy.look.box;
    box = {std::min(box.left, its.left), std::min(box.top, its.top), std::max(box.right, its.right),
           std::max(box.bottom, its.bottom)};
  }
  std::shared_ptr<const Paper> paper;
  if (!seen.empty()) {
    // One empty pixel around it, so that edges which lie between two pixels stay soft.
    const float left = std::floor(box.left) - 1, top = std::floor(box.top) - 1;
    const int width = int(std::ceil(box.right) + 1 - left), height = int(std::ceil(box.bottom) + 1 - top);
    paper = display.GetSheetPages().Take(width, height, m_paper, display.GetTextures());
    if (!paper) return false;
    for (CanvasItem& item : items) item.look.Move({float(paper->area.left) - left, float(paper->area.top) - top});
    display.DrawOnPaper(*paper);
    PaintArea(display, paper->area, seen, Below::Nothing);
    const Vec3 corner = canvas.ToWorld({left, canvas.GetScreenSize().y - top - float(height)});
    m_rect = {corner.x, corner.y, float(width) / canvas.GetScale(), float(height) / canvas.GetScale()};
    m_width = width, m_height = height;
  }
  if (m_isShown && !m_isExact) display.GetDamage().Add(m_picture.shape);
  m_paper = paper;
  m_matrixThen = m_matrix;
  m_painted.clear();
  for (const CanvasItem& item : own) m_painted.push_back(item.graphic);
  Show(canvas, all, part, display.GetDamage());
  return true;
}

void Sheet::Show(const Canvas& canvas, const CanvasItems& all, const CanvasItems::Part& part, Damage& damage) {
  const bool isShown = !m_painted.empty() && (m_isMoving || !part.shines);
  // What isn't exact may reach over the edges of its items by a pixel.
  if (m_isShown && !m_isExact && (m_isMoving || !isShown)) damage.Add(m_picture.shape);
  m_isShown = isShown;
  m_picture.shape.indices.clear();
  m_isExact = true;
  if (!m_isShown || !m_paper) return;
  m_isExact = StandPicture(canvas) && !part.shines;
  all.Cut(m_picture.shape, part.clip);
  if (m_picture.shape.vertices.empty()) return;
  if (m_isMoving && !m_isExact) damage.Add(m_picture.shape);
  m_picture.Measure();
  m_picture.solid = {};
  for (auto& item : part.GetItems(all.items))
    if (item.look.solid.GetSize() > m_picture.solid.GetSize()) m_picture.solid = item.look.solid;
  if (Box& solid = m_picture.solid; solid.GetSize() > 0 && !m_isExact)  // its edge is blurred
    solid = {solid.left + 1, solid.top + 1, solid.right - 1, solid.bottom - 1};
}

// Unless it is stretched, it stands on whole pixels, also on its way: that is sharper than between them. Answers
// whether that is just where the items are.
bool Sheet::StandPicture(const Canvas& canvas) {
  constexpr float kNearly = 0.02f, kExactly = 0.004f;  // pixels
  const Matrix way = m_matrix * m_matrixThen.Inverse();
  const auto find = [&](float x, float y) {
    const Vec2 point = canvas.ToScreen(way * Vec3{x, y, m_matrixThen.origin.z});
    return Vec2{point.x, canvas.GetScreenSize().y - point.y};
  };
  // From the upper left corner on, clockwise.
  Vec2 corners[]{find(m_rect.x, m_rect.Top()), find(m_rect.Right(), m_rect.Top()), find(m_rect.Right(), m_rect.y),
                 find(m_rect.x, m_rect.y)};
  const float width = float(m_width), height = float(m_height);
  const Vec2 first = corners[0], whole{std::round(first.x), std::round(first.y)};
  const Vec2 unstretched[]{whole, whole + Vec2{width, 0}, whole + Vec2{width, height}, whole + Vec2{0, height}};
  const Vec2 shift = whole - first;
  bool isStretched = false;
  for (int i = 0; i < 4; ++i) isStretched |= (corners[i] + shift - unstretched[i]).Length() > kNearly;
  if (!isStretched) std::ranges::copy(unstretched, corners);
  auto& [page, vertices, indices] = m_picture.shape;
  page = m_paper->page;
  vertices.clear();
  for (int i = 0; i < 4; ++i) {
    const float x = float(m_paper->area.left) + (i % 3 ? width : 0),
                y = float(m_paper->area.top) + (i < 2 ? 0 : height);
    vertices.push_back({corners[i].x, corners[i].y, 255, 255, 255, 255, x / float(m_paper->pageSize.width),
                        1 - y / float(m_paper->pageSize.height)});  // a page is filled from below
  }
  indices = {0, 1, 2, 0, 2, 3};
  return !isStretched && shift.Length() < kExactly;
}

}  // namespace engine
