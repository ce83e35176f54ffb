// What a motion can move: the names and values of its files.
#pragma once
#include <array>
#include <optional>
#include <string>

#include "engine/draw/Sprite.h"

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

// Throw std::invalid_argument or JsonError, which say what is wrong.
PropertyName ReadPropertyName(const std::string& text);
std::optional<MotionValue> ReadMotionValue(Movable kind, const std::string& word);  // none for `rest`

}  // namespace engine
