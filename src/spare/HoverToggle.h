// Shows a tooltip for as long as a finger lies on the element.
#pragma once
#include "engine/scene/SceneFile.h"
#include "engine/ui/Listeners.h"

// Entering and pressing both show the tooltip, leaving and releasing both hide it; repeated calls
// do no harm, as each sets a fixed state.
class HoverToggle : public engine::Component, public engine::HoverListener, public engine::PressListener {
  COMPONENT(HoverToggle, engine::Component)
 public:
  void OnPointerEnter(const engine::PointerEvent&) override { Show(true); }
  void OnPointerDown(const engine::PointerEvent&) override { Show(true); }
  void OnPointerLeave(const engine::PointerEvent&) override { Show(false); }
  void OnPointerUp(const engine::PointerEvent&) override { Show(false); }

 protected:
  void OnWake() override { Show(false); }
  // Hides it once no touch is left, even if neither a leave nor a release has reached this
  // element.
  void OnFrame(float) override {
    if (engine::Input::Get().GetTouchCount() == 0) Show(false);
  }

 private:
  void Show(bool show) {
    if (toolTipObject) toolTipObject->SetActive(show);
  }
  engine::Handle<engine::Object> toolTipObject;
};
