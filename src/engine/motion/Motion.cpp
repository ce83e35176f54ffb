/*
 * Loads motions by name, shares them between their users and checks that a motion suits the object
 * which it is read for.
 */
#include "engine/motion/Motion.h"

#include <map>

#include "engine/motion/MovedProperty.h"
#include "engine/platform/Files.h"

namespace engine {

std::shared_ptr<const Motion> LoadMotion(const std::string& name) {
  // Weak, so a motion lives only as long as someone uses it and is read anew afterwards.
  static std::map<std::string, std::weak_ptr<const Motion>> known;
  auto path = FindResource("motion/" + name, {".motion"});
  if (!path) throw SceneError("there is no motion \"" + name + "\"");
  auto& shared = known[path->string()];
  if (auto motion = shared.lock()) return motion;
  const auto text = ReadFile(*path);
  if (!text) throw SceneError("motion \"" + name + "\" can't be read");
  auto motion = ReadMotion(*text, "motion/" + name);
  shared = motion;
  return motion;
}

// The first component with such a handler wins; callers test the handler to see whether there was
// one.
NamedHandler FindHandler(const Object& object, std::string_view name) {
  for (auto& component : object.GetComponents())
    if (auto* handler = component->GetType().FindHandler(name)) return {component.get(), handler};
  return {};
}

void JsonCodec<std::shared_ptr<const Motion>>::Read(JsonIn& in, std::shared_ptr<const Motion>& out) {
  if (in.TakeNull()) return out.reset();
  out = LoadMotion(in.Text());
  auto* object = static_cast<const Object*>(in.context);
  // Without an object there is nothing to check against; with one, a missing property or handler
  // fails here rather than in the midst of play.
  if (!object) return;
  try {
    for (auto& property : out->properties) MovedProperty::Check(*object, property);
  } catch (const std::invalid_argument& error) {
    in.Fail(error.what());
  }
  for (auto& state : out->states)
    for (auto& call : state.calls)
      if (!FindHandler(*object, call.handler).handler) {
        in.Fail("\"" + object->GetName() + "\" has nothing that handles \"" + call.handler + "\"");
      }
}

}  // namespace engine
