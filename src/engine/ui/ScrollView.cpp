/*
 * Moves a content object behind a view, one axis at a time, by changing its anchored position.
 * Most of the work rests on two spans in the view's space, the view's and the content's, and on
 * the way back that they give when an end has been passed. Dragging places the content directly,
 * and the late frame measures its speed meanwhile; after the release the same speed drives the
 * fling and the spring. Grabbing, the wheel and BringIntoView set that speed to zero.
 */
#include "engine/ui/ScrollView.h"

namespace engine {

COMPONENT_FIELDS(ScrollView, m_content, m_viewport, m_horizontal, m_vertical, m_inertia, m_elastic, m_touched)

namespace {

constexpr float kSpeedLeft = 0.135f;  // of a fling, after a second
constexpr float kStill = 1;           // units a second that nobody sees
constexpr float kPullBack = 0.1f;     // seconds that the way back takes, roughly
constexpr float kWheelStep = 90;

// The farther it is pulled, the less it gives; it never leaves the view.
float Stretch(float pulled, float room) {
  if (room <= 0) return 0;
  // In a view of 400, a pull of 100 shows as about 48 and one of 1000 as about 232. The result
  // approaches room without reaching it, and copysign keeps the direction.
  return std::copysign((1 - 1 / (std::abs(pulled) * 0.55f / room + 1)) * room, pulled);
}

// The rest of a way after some time, as a well damped spring pulls, however long the frame was.
float Spring(float way, float& speed, float seconds) {
  float omega = 2 / kPullBack, x = omega * seconds;
  // A polynomial in place of e to the power of -x, which stays between 0 and 1 for any frame
  // length, so that a long frame can't make the spring overshoot wildly.
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float push = (speed + omega * way) * seconds;
  speed = (speed - omega * push) * decay;
  return (way + push) * decay;
}

}  // namespace

// ---------- where the content stands in the view

ScrollView::Span ScrollView::GetViewSpan(float Vec2::*way) const {
  auto* rect = GetView().GetRect();
  if (!rect) return {0, 0};
  Rect view = rect->GetRect();
  return {Vec2{view.x, view.y}.*way, view.Size().*way};
}

ScrollView::Span ScrollView::GetContentSpan(float Vec2::*way) const {
  auto* rect = m_content->GetRect();
  if (!rect) return GetViewSpan(way);
  Rect own = rect->GetRect();
  float low = GetView().ToLocal(m_content->ToWorld({own.x, own.y, 0})).Flat().*way;
  float high = GetView().ToLocal(m_content->ToWorld({own.Right(), own.Top(), 0})).Flat().*way;
  Span span{low, high - low};
  // Content smaller than the view is treated as if it filled it, with the spare room shared out by
  // its pivot. In a view of 400, content of 100 with pivot 1 gets all 300 on its low side and so
  // rests at the high end.
  if (float room = GetViewSpan(way).size - span.size; room > 0) {
    span.low -= room * (rect->GetPivot().*way);
    span.size += room;
  }
  return span;
}

float ScrollView::GetWayBack(float Vec2::*way) const {
  Span view = GetViewSpan(way), content = GetContentSpan(way);
  // As the content's span is no smaller than the view's, only one of the two terms counts at a
  // time. Content that starts 30 above the view's low end gives -30, the move that brings it back.
  return std::min(view.low - content.low, 0.f) + std::max(view.low + view.size - content.low - content.size, 0.f);
}

void ScrollView::MoveContent(float Vec2::*way, float by) {
  if (by == 0 || !m_content->GetRect()) return;
  Vec2 position = m_content->GetRect()->GetAnchoredPosition();
  position.*way += by;
  m_content->GetRect()->SetAnchoredPosition(position);
}

Vec2 ScrollView::GetNormalizedPosition() const {
  Vec2 position;
  if (!m_content) return position;
  for (auto way : {&Vec2::x, &Vec2::y}) {
    Span view = GetViewSpan(way), content = GetContentSpan(way);
    float hidden = content.size - view.size;
    // Content of 1000 in a view of 400 hides 600; with its low end 300 below the view's, the
    // position is 0.5. Content that fits gives 0, which also avoids dividing by nothing.
    position.*way = hidden > 0.01f ? (view.low - content.low) / hidden : 0;
  }
  return position;
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!m_content) return;
  EachWay([&](auto way) {
    Span view = GetViewSpan(way), content = GetContentSpan(way);
    MoveContent(way, view.low - position.*way * (content.size - view.size) - content.low);
  });
}

void ScrollView::BringIntoView(const Object& part) {
  if (!m_content || !part.GetRect()) return;
  Rect own = part.GetRect()->GetRect();
  m_velocity = {};
  EachWay([&](auto way) {
    Span view = GetViewSpan(way);
    float low = GetView().ToLocal(part.ToWorld({own.x, own.y, 0})).Flat().*way;
    float high = GetView().ToLocal(part.ToWorld({own.Right(), own.Top(), 0})).Flat().*way;
    // A part already in view gives two zeros and stays put. One that is larger than the view and
    // sticks out at both ends gets the sum of both corrections.
    MoveContent(way, std::max(view.low - low, 0.f) + std::min(view.low + view.size - high, 0.f));
  });
}

// ---------- the player

void ScrollView::OnGrab(const PointerEvent&) { m_velocity = {}; }

void ScrollView::OnDragBegin(const PointerEvent& event) {
  if (!m_content || !m_content->GetRect()) return;
  m_dragging = true;
  m_grabbed = event.PointOn(GetView());
  m_from = m_last = m_content->GetRect()->GetAnchoredPosition();
  m_touched.Raise();
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!m_dragging || !m_content) return;
  // Reckoned from where the drag began rather than from the last event, so that the stretch
  // applied below doesn't add up from one event to the next.
  Vec2 target = m_from + event.PointOn(GetView()) - m_grabbed;
  EachWay([&](auto way) {
    MoveContent(way, target.*way - m_content->GetRect()->GetAnchoredPosition().*way);
    float back = GetWayBack(way);
    // The content stands where the pointer would have it, perhaps beyond an end. In a view of 400
    // with a way back of -100 it moves by about -52, which leaves 48 of the pull to be seen.
    MoveContent(way, m_elastic ? back - Stretch(back, GetViewSpan(way).size) : back);
  });
}

void ScrollView::OnDragEnd(const PointerEvent&) { m_dragging = false; }

bool ScrollView::OnWheel(const PointerEvent& event) {
  if (!m_content || !(m_horizontal || m_vertical)) return false;
  auto way = m_vertical ? &Vec2::y : &Vec2::x;
  m_velocity = {};
  MoveContent(way, m_vertical ? -event.wheel.y * kWheelStep : (event.wheel.y + event.wheel.x) * kWheelStep);
  // The wheel stops at the ends even when the view is elastic. The event counts as used there,
  // too.
  MoveContent(way, GetWayBack(way));
  return true;
}

// ---------- by itself

void ScrollView::OnDisable() {
  m_dragging = false;
  m_velocity = {};
}

void ScrollView::OnLateFrame(float seconds) {
  if (!m_content || !m_content->GetRect() || seconds <= 0) return;
  if (m_dragging) {
    Vec2 now = m_content->GetRect()->GetAnchoredPosition();
    // Blends in a fifth of the newest speed at 0.02 seconds a frame, and all of it from 0.1
    // seconds on. A single uneven frame before the release thus hardly changes the fling.
    m_velocity = Lerp(m_velocity, (now - m_last) * (1 / seconds), std::min(seconds * 10, 1.f));
    m_last = now;
    return;
  }
  EachWay([&](auto way) {
    float back = GetWayBack(way), &speed = m_velocity.*way;
    if (back == 0 && speed == 0) return;
    if (back != 0 && m_elastic) {
      // Spring takes how far the content is beyond the end and returns what is left of that. With
      // back at -30 and 20 left, the content moves by -10.
      MoveContent(way, back + Spring(-back, speed, seconds));
    } else {
      // The power makes the loss depend on the time passed, not on the number of frames.
      speed *= m_inertia ? std::pow(kSpeedLeft, seconds) : 0;
      MoveContent(way, speed * seconds);
      if (!m_elastic) MoveContent(way, GetWayBack(way));
    }
    if (std::abs(speed) < kStill) {
      speed = 0;
      // Settles on the end once it is less than half a unit away; from farther off the spring goes
      // on in the next frame.
      if (std::abs(GetWayBack(way)) < 0.5f) MoveContent(way, GetWayBack(way));
    }
  });
}

}  // namespace engine
