// What a component implements to hear of the pointer and the keys. Whatever touchable graphic lies in front gets the
// pointer; it goes to the nearest object above it, itself included, that listens, and there to every listener.
//
//   class Bell : public engine::Component, public engine::PressListener {
//     void OnPointerDown(const engine::PointerEvent&) override { Ring(); }
#pragma once
#include <string>

#include "engine/scene/Geometry.h"
#include "engine/ui/Input.h"

namespace engine {

class Object;

struct PointerEvent {
  Vec2 screen;  // in pixels from the lower left corner
  Vec2 wheel;   // notches

  Vec2 PointOn(const Object& object) const;  // in its own space, on its plane
};
Vec3 ScreenToWorld(const Object& on, Vec2 screen);  // on the plane of its rectangle

class HoverListener {
 public:
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerLeave(const PointerEvent&) {}

 protected:
  ~HoverListener() = default;
};

// Down and up come in pairs, wherever the pointer has gone meanwhile; the up also comes when a scroll view takes the
// pointer over. A click follows an up on the same object. What was switched off hears nothing more of a press.
class PressListener {
 public:
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}

 protected:
  ~PressListener() = default;
};

// A drag that began ends for everyone who is still there, even if it was switched off.
class DragListener {
 public:
  virtual void OnGrab(const PointerEvent&) {}         // the pointer went down; maybe a drag follows
  virtual bool DragsAtOnce() const { return false; }  // otherwise the pointer has to leave its place a little first
  virtual void OnDragBegin(const PointerEvent&) {}    // where the pointer went down
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
  virtual bool OnWheel(const PointerEvent&) { return false; }  // whether it was of use; if not, the next above has it

 protected:
  ~DragListener() = default;
};

// Hears the keys while it has the focus.
class KeyListener {
 public:
  virtual bool OnKey(Key, bool /*shift*/) { return false; }  // whether it was of use; a used back key is nobody else's
  virtual void OnType(const std::string&) {}
  virtual void OnFocusLost() {}

 protected:
  ~KeyListener() = default;
};

}  // namespace engine
