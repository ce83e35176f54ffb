// One property of one object, as an animator moves it. Where the object was put, how large it is and how it is turned
// stays its own: the animator adds to it. What others set in the meantime becomes the new rest.
#pragma once
#include <array>
#include <optional>

#include "engine/draw/Sprite.h"
#include "engine/scene/Object.h"

namespace engine {

enum class Movable {
  position,  // added, in units of the layout
  rotation,  // added, in degrees; one number turns it on the screen
  scale,     // multiplied
  alpha,     // multiplied, for all that lies below too
  color,     // from here on replaced
  sprite,
  active,
  number,  // a field of a component
};

struct MotionValue {
  std::array<float, 4> numbers{};
  Sprite sprite;
  friend bool operator==(const MotionValue&, const MotionValue&) = default;
};
MotionValue Lerp(const MotionValue& from, const MotionValue& to, float share);

// What a motion file names: "alpha", "Glow/scale" or "Bar/Image.fill".
struct PropertyName {
  std::string object;  // below the animator's, or its own
  Movable kind = Movable::position;
  std::string component, field;
  friend bool operator==(const PropertyName&, const PropertyName&) = default;
};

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
