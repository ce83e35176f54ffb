/*
 * Reads the names and values that a motion file gives for what it moves, and blends between two
 * such values. ReadPropertyName settles the kind, and that kind then tells ReadMotionValue how to
 * understand a word and which of the four numbers to fill.
 */
#include "engine/motion/Movable.h"

#include <map>
#include <stdexcept>

#include "engine/scene/SceneText.h"

namespace engine {

// The sprite changes only when share reaches 1. Numbers aren't held between the two ends: from 0
// to 1 a share of 1.1 gives 1.1, so an ease may overshoot.
MotionValue Lerp(const MotionValue& from, const MotionValue& to, float share) {
  MotionValue value{{}, share < 1 ? from.sprite : to.sprite};
  for (std::size_t i = 0; i < value.numbers.size(); ++i) {
    value.numbers[i] = from.numbers[i] + (to.numbers[i] - from.numbers[i]) * share;
  }
  return value;
}

PropertyName ReadPropertyName(const std::string& text) {
  static const std::map<std::string, Movable, std::less<>> kKinds = {
      {"position", Movable::position}, {"rotation", Movable::rotation}, {"scale", Movable::scale},
      {"alpha", Movable::alpha},       {"color", Movable::color},       {"sprite", Movable::sprite},
      {"active", Movable::active},
  };
  PropertyName property;
  std::string name = text;
  // The last slash counts: "Panel/Bar/Image.fill" has the object "Panel/Bar". The point is looked
  // for only in what remains, so one in an object's name does no harm.
  if (auto slash = name.rfind('/'); slash != std::string::npos) {
    property.object = name.substr(0, slash);
    name = name.substr(slash + 1);
  }
  if (auto dot = name.find('.'); dot != std::string::npos) {
    property.kind = Movable::number;
    property.component = name.substr(0, dot);
    property.field = name.substr(dot + 1);
  } else if (auto found = kKinds.find(name); found != kKinds.end()) {
    property.kind = found->second;
  } else {
    throw std::invalid_argument("this can't be moved");
  }
  return property;
}

std::optional<MotionValue> ReadMotionValue(Movable kind, const std::string& word) {
  if (word == "rest") return {};
  std::string json = WordToJson(word);
  auto read = [&]<class T>(T) { return FromJson<T>(json, JsonIn::Strict); };
  switch (kind) {
    case Movable::rotation:
      // A single number turns around z; a list falls through and is read as all three angles.
      if (json[0] != '[') return MotionValue{{0, 0, read(0.f)}, {}};
      [[fallthrough]];
    case Movable::position:
    case Movable::scale: {
      Vec3 v = read(Vec3());
      return MotionValue{{v.x, v.y, v.z}, {}};
    }
    case Movable::color: {
      Color color = read(Color());
      return MotionValue{{color.r, color.g, color.b, color.a}, {}};
    }
    case Movable::sprite:
      return MotionValue{{}, read(Sprite())};
    case Movable::active:
      return MotionValue{{float(read(false))}, {}};
    case Movable::alpha:
    case Movable::number:
      break;
  }
  return MotionValue{{read(0.f)}, {}};
}

}  // namespace engine
