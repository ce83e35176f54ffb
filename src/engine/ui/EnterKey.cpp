/*
 * Looks through the world's objects for one with a running TakesEnter and a running, interactable
 * Button, and tests each by a touch on its rectangle's centre. Whatever graphic that touch finds
 * must be the object itself or lie within it.
 */
#include "engine/ui/EnterKey.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "engine/ui/Selectable.h"

namespace engine {

COMPONENT_FIELDS(TakesEnter)

static bool CanBeTouched(const Object& object) {
  const Canvas* canvas = object.GetInParents<Canvas>();
  if (!canvas || !object.GetRect()) return false;
  const Vec2 middle = object.GetRect()->GetRect().Center();
  const Graphic* touched = Canvas::FindTouchedInAll(canvas->ToScreen(object.ToWorld({middle.x, middle.y, 0})));
  return touched && touched->GetObject().IsWithin(&object);
}

Object* FindEnterButton() {
  Object* front = nullptr;
  for (Object* object : World::Get().GetAllObjects()) {
    const auto* mark = object->Get<TakesEnter>();
    const auto* button = object->Get<Button>();
    if (mark && mark->IsRunning() && button && button->IsRunning() && button->IsInteractable() && CanBeTouched(*object))
      front = object;
  }
  // Each later match has replaced the earlier one, so the last in the world's list is returned.
  return front;
}

}  // namespace engine
