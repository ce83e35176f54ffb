#include "engine/app/Tap.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Input.h"

namespace engine {

static Object* Find(MainLoop& loop, const std::string& name) {
  for (auto& root : loop.GetWorld().GetActiveScene().GetRoots()) {
    Object* object = FindInScope(*root, name);
    if (object && object->IsRunning() && object->GetRect() && object->GetInParents<Canvas>()) return object;
  }
  return nullptr;
}

bool IsInSight(MainLoop& loop, const std::string& object) { return Find(loop, object); }

bool Tap(MainLoop& loop, const std::string& name) {
  Object* object = Find(loop, name);
  if (!object) return false;
  Vec2 middle = object->GetRect()->GetRect().Center();
  Vec2 place = object->GetInParents<Canvas>()->ToScreen(object->ToWorld({middle.x, middle.y, 0}));
  Input::Get().PointerMove(place);
  Input::Get().PointerDown(place);
  loop.RunFrame();
  Input::Get().PointerUp(place);
  loop.RunFrame();
  return true;
}

}  // namespace engine
