#include "engine/app/Tap.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Input.h"

namespace engine {

bool Tap(MainLoop& loop, const std::string& name) {
  for (auto& root : loop.GetWorld().GetActiveScene().GetRoots()) {
    Object* object = FindInScope(*root, name);
    auto* canvas = object && object->IsRunning() && object->GetRect() ? object->GetInParents<Canvas>() : nullptr;
    if (!canvas) continue;
    Vec2 middle = object->GetRect()->GetRect().Center();
    Vec2 place = canvas->ToScreen(object->ToWorld({middle.x, middle.y, 0}));
    Input::Get().PointerMove(place);
    Input::Get().PointerDown(place);
    loop.RunFrame();
    Input::Get().PointerUp(place);
    loop.RunFrame();
    return true;
  }
  return false;
}

}  // namespace engine
