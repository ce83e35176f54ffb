// One property of one object, as an animator moves it. Where the object was put, how large it is and how it is turned
// stays its own: the animator adds to it. What others set in the meantime becomes the new rest.
#pragma once
#include "engine/motion/Movable.h"
#include "engine/scene/Object.h"

namespace engine {

class MovedProperty {
 public:
  // Throws std::invalid_argument when there is no such object below the root or it lacks what is to be moved.
  MovedProperty(const Object& root, const PropertyName& name);
  static void Check(const Object& root, const PropertyName& name) { MovedProperty(root, name); }

  MotionValue GetRest();  // what leaves the property as it is
  void Move(const MotionValue& value);
  void Release();  // back to its rest

 private:
  bool Exists() const;
  MotionValue Read() const;
  void Write(const MotionValue& value);
  bool Adds() const { return m_kind <= Movable::rotation; }
  bool Multiplies() const { return m_kind == Movable::scale || m_kind == Movable::alpha; }

  Movable m_kind;
  Handle<Object> m_object;
  Handle<Component> m_component;  // that has it, if any
  float* m_number = nullptr;
  std::optional<MotionValue> m_written;  // none while it rests
  MotionValue m_rest;
};

}  // namespace engine
