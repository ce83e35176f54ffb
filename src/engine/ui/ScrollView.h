// A window on something larger, which the player drags, flings and pulls beyond its ends.
//
// The content moves by its anchored position, so that others may move it, too.
#pragma once
#include "engine/scene/Event.h"
#include "engine/ui/Listeners.h"

namespace engine {

class ScrollView : public Component, public DragListener {
  COMPONENT(ScrollView, Component)
 public:
  Object* GetContent() const { return m_content.Get(); }
  Object* GetViewport() const { return m_viewport.Get(); }  // none: its own rectangle
  bool IsHorizontal() const { return m_horizontal; }
  bool IsVertical() const { return m_vertical; }

  // 0 shows the left or lower end, 1 the right or upper one; outside of that while it is pulled too far.
  Vec2 GetNormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void BringIntoView(const Object& part);          // of the content, by the shortest way
  Vec2 GetVelocity() const { return m_velocity; }  // of the content, in units a second
  void SetVelocity(Vec2 velocity) { m_velocity = velocity; }
  Event<>& GetTouched() { return m_touched; }  // the player begins to drag

  void OnGrab(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  bool OnWheel(const PointerEvent& event) override;

 protected:
  void OnDisable() override;
  void OnLateFrame(float seconds) override;  // goes on by itself

 private:
  struct Span {
    float low, size;
  };
  const Object& GetView() const { return m_viewport ? *m_viewport : GetObject(); }
  Span GetViewSpan(float Vec2::*way) const;
  Span GetContentSpan(float Vec2::*way) const;  // at least as large as the view
  float GetWayBack(float Vec2::*way) const;     // from beyond an end; 0 between the ends
  void MoveContent(float Vec2::*way, float by);
  template <class Call>
  void EachWay(const Call& call) const {
    if (m_horizontal) call(&Vec2::x);
    if (m_vertical) call(&Vec2::y);
  }

  Handle<Object> m_content, m_viewport;
  bool m_horizontal = false, m_vertical = false;
  bool m_inertia = true, m_elastic = true;
  Event<> m_touched;

  Vec2 m_velocity, m_last;
  Vec2 m_grabbed, m_from;  // the pointer and the content when the drag began
  bool m_dragging = false;
};

}  // namespace engine
