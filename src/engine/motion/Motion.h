// What an animator does: its parameters and states, what moves in each state, and when one follows another. Made of a
// file below motion/, loaded once and shared.
//
//   # Grows out of nothing and shrinks away.
//   Parameters: Visible|IsVisible=false Charge=0.0 Coins=0 Cheer=trigger
//
//   Hidden                              the first state is the one it starts in
//     scale: 0
//     -> Appearing: Visible             to the next state, as soon as the conditions hold
//   Appearing
//     + AnimViewBaseShowBehaviour       a hook that hears of entering and leaving
//     scale: 0 back 1@0.3               see Curve.h; without a value for the beginning it starts from where it is
//     Glow/alpha: 0 1@0.1 in 0@0.5      of an object below
//     call: Land@0.25                   a handler of a component beside the animator
//     -> Shown: done                    when all of it has been played
//     -> Disappearing: !Visible blend=0.1
//   Shown: loop ...
//   Any
//     -> Cheering: Cheer                from every state
//
// `States = item/graph` as the first line takes over what another motion says; the states named below add to it.
//
// A state says all that differs from how the objects were put: what it doesn't name goes back to its rest.
// After a state's colon: loop; length=1.5 for one that is longer than what moves in it; time=Charge for one whose
// course a parameter tells, from 0 to 1. Conditions: a switch or trigger, !switch, done, and numbers as in Coins>3,
// Coins<=3, Coins=3, Coins!=3.
//
// What can be moved: position, rotation, scale, alpha, color, sprite, active, and each number field of a component
// (Image.fill). The value `rest` is how it is without the animator.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/motion/Movable.h"
#include "engine/motion/StateHook.h"
#include "engine/scene/Event.h"

namespace engine {

struct Motion {
  enum class Kind { Bool, Int, Float, Trigger };
  struct Parameter {
    std::vector<std::string> names;  // screens call the same thing differently
    Kind kind;
    float initial;
    bool IsCalled(std::string_view name) const { return std::ranges::find(names, name) != names.end(); }
  };
  struct Condition {
    int parameter;
    bool (*holds)(float value, float limit);
    float limit;
  };
  struct Transition {
    int to;
    bool whenDone = false;
    float blend = 0;
    std::vector<Condition> conditions;
  };
  struct Key {
    std::optional<MotionValue> value;  // none is the rest
    float at;
    Ease ease;
  };
  struct Call {
    std::string handler;
    float at;
  };
  struct State {
    std::string name;
    std::vector<StateHookMaker> hooks;
    std::vector<std::vector<Key>> tracks;  // as many as there are properties; an empty one rests
    std::vector<Call> calls;
    std::vector<Transition> transitions;
    float length = 0;
    bool loops = false;
    int timeParameter = -1;
  };

  std::string name;
  std::vector<Parameter> parameters;
  std::vector<PropertyName> properties;
  std::vector<State> states;
  std::vector<Transition> fromAny;
};

// motion/<name>.motion. Throws SceneError, which names file, line, state and field.
std::shared_ptr<const Motion> LoadMotion(const std::string& name);
std::shared_ptr<const Motion> ReadMotion(const std::string& text, const std::string& file);

// The handler of that name of one of the object's components, or none.
NamedHandler FindHandler(const Object& object, std::string_view name);

// Beside the name, it is checked that the object has all that the motion moves and calls.
template <>
struct JsonCodec<std::shared_ptr<const Motion>> {
  static void Read(JsonIn& in, std::shared_ptr<const Motion>& out);
};

}  // namespace engine
