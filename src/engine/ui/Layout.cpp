/*
 * Works out sizes and anchored positions from children, a graphic or a ratio. Row and Column share
 * one routine that takes the axis as a member pointer; like Grid it gathers the active children
 * that don't stretch, pins their anchors to an edge and places them from there by their pivots.
 * Where fitting is on, the object's own size then follows. FitContent and AspectFitter change only
 * their own rectangle.
 */
#include "engine/ui/Layout.h"

#include "engine/draw/Graphic.h"

namespace engine {

COMPONENT_FIELDS(Line, m_spacing, m_padding, m_pack, m_fit, m_share)
COMPONENT_FIELDS(Row)
COMPONENT_FIELDS(Column)
COMPONENT_FIELDS(Grid, m_columns, m_cell, m_spacing, m_padding, m_fit)
COMPONENT_FIELDS(FitContent, m_wide, m_high, m_padding, m_most)
COMPONENT_FIELDS(AspectFitter, m_mode, m_ratio)

namespace {

// Those that have a place of their own along the given ways.
template <class Stretches>
std::vector<RectTransform*> FindChildren(const Object& object, Stretches stretches) {
  std::vector<RectTransform*> found;
  for (int i = 0; i < object.GetChildCount(); ++i) {
    Object* child = object.GetChild(i);
    if (child->IsActive() && child->GetRect() && !stretches(*child->GetRect())) found.push_back(child->GetRect());
  }
  return found;
}

}  // namespace

void Line::ArrangeAlong(float Vec2::*way, bool backwards) {
  auto* own = GetObject().GetRect();
  if (!own) return;
  auto children = FindChildren(
      GetObject(), [&](RectTransform& child) { return child.GetAnchorMin().*way != child.GetAnchorMax().*way; });
  // Here the padding's x is the space before the first child and its y the space after the last,
  // in a column as well. The max keeps an empty line from counting a gap of minus one.
  float gaps = m_spacing * float(std::max(int(children.size()) - 1, 0)) + m_padding.x + m_padding.y;
  float room = own->GetSize().*way - gaps, taken = 0;
  if (m_share && !children.empty()) {
    for (auto* child : children) {
      Vec2 size = child->GetSizeDelta();
      size.*way = room / float(children.size());
      child->SetSizeDelta(size);
    }
  }
  for (auto* child : children) taken += child->GetSize().*way;
  if (m_fit) {
    Vec2 size = own->GetSize();
    size.*way = taken + gaps;
    own->SetSize(size);
    // With no room left over, m_pack makes no difference once the line fits its children.
    room = taken;
  }
  // With 100 units left over, the first child starts 0, 50 or 100 after the padding. If the
  // children are too long, left is negative, and a centred line sticks out at both ends.
  float left = room - taken, at = m_padding.x + (m_pack == Pack::start ? 0 : m_pack == Pack::center ? left / 2 : left);
  for (auto* child : children) {
    float length = child->GetSize().*way, pivot = child->GetPivot().*way;
    Vec2 min = child->GetAnchorMin(), max = child->GetAnchorMax(), position = child->GetAnchoredPosition();
    min.*way = max.*way = backwards ? 1 : 0;
    // The anchored position is that of the pivot. With at 20, length 100 and pivot 0.25 this gives
    // 45 from the near edge, or -95 from the top when going backwards.
    position.*way = backwards ? -(at + length * (1 - pivot)) : at + length * pivot;
    child->SetAnchors(min, max);
    child->SetAnchoredPosition(position);
    at += length + m_spacing;
  }
}

void Grid::Arrange() {
  auto* own = GetObject().GetRect();
  if (!own) return;
  auto children =
      FindChildren(GetObject(), [](RectTransform& child) { return child.GetAnchorMin() != child.GetAnchorMax(); });
  Vec2 step = m_cell + m_spacing;
  float room = own->GetWidth() - 2 * m_padding.x + m_spacing.x;
  // Room includes one extra spacing, because n cells have only n - 1 gaps. Width 320, padding 10,
  // spacing 20 and cells of 80 give 320 / 100, so 3 columns. The small addend keeps an exact fit
  // from being rounded down, and the lower bound of 1 keeps the divisions by columns valid.
  int columns = m_columns > 0 ? m_columns : std::max(1, int(room / std::max(step.x, 1.f) + 0.001f));
  for (int i = 0; i < int(children.size()); ++i) {
    auto& child = *children[std::size_t(i)];
    Vec2 pivot = child.GetPivot(), corner = m_padding + step * Vec2{float(i % columns), float(i / columns)};
    child.SetAnchors({0, 1}, {0, 1});
    child.SetSizeDelta(m_cell);
    child.SetAnchoredPosition({corner.x + m_cell.x * pivot.x, -(corner.y + m_cell.y * (1 - pivot.y))});
  }
  if (!m_fit) return;
  // Rounds up, so 7 children in 3 columns make 3 rows; without children only the padding remains
  // as height.
  int rows = (int(children.size()) + columns - 1) / columns;
  own->SetSize({own->GetWidth(), 2 * m_padding.y + step.y * float(rows) - (rows ? m_spacing.y : 0)});
}

void FitContent::Arrange() {
  auto* own = GetObject().GetRect();
  auto* graphic = GetObject().Get<Graphic>();
  if (!own || !graphic) return;
  Vec2 size = own->GetSize();
  if (m_wide) {
    const float wide = graphic->GetPreferredSize().x + m_padding.x;
    own->SetSize({m_most > 0 ? std::min(wide, m_most) : wide, size.y});
  }
  // Asked for after the width is set, since the height a graphic would like can depend on its
  // width.
  if (m_high) own->SetSize({own->GetWidth(), graphic->GetPreferredSize().y + m_padding.y});
}

void AspectFitter::SetMode(AspectMode mode) {
  m_mode = mode;
  GetObject().MarkForArranging();
}
void AspectFitter::SetRatio(float ratio) {
  m_ratio = ratio;
  GetObject().MarkForArranging();
}

void AspectFitter::Arrange() {
  auto* own = GetObject().GetRect();
  if (!own || m_mode == AspectMode::none || m_ratio <= 0) return;
  Vec2 size = own->GetSize();
  if (m_mode == AspectMode::widthControlsHeight) return own->SetSize({size.x, size.x / m_ratio});
  if (m_mode == AspectMode::heightControlsWidth) return own->SetSize({size.y * m_ratio, size.y});
  auto* parent = GetObject().GetParent() ? GetObject().GetParent()->GetRect() : nullptr;
  if (!parent) return;
  Vec2 room = parent->GetSize();
  // In a parent of 400x200 with ratio 1, fitInParent takes the height and becomes 200x200, while
  // envelopeParent takes the width and becomes 400x400.
  bool fillsWidth = (room.x > room.y * m_ratio) == (m_mode == AspectMode::envelopeParent);
  own->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  own->SetSizeDelta(fillsWidth ? Vec2{room.x, room.x / m_ratio} : Vec2{room.y * m_ratio, room.y});
  // Puts the rectangle's middle, not its pivot, on the parent's middle: a pivot of 0 and a width
  // of 200 give -100.
  own->SetAnchoredPosition((own->GetPivot() - Vec2{0.5f, 0.5f}) * own->GetSizeDelta());
}

}  // namespace engine
