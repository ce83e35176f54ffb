// A hint that shows and hides.
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/scene/SceneFile.h"

// Works through the alpha alone, so the tooltip's object stays active while hidden. The group must
// be linked.
class LMToolTip : public engine::Component {
  COMPONENT(LMToolTip, engine::Component)
  HANDLERS(LMToolTip, ShowTooltip, HideTooltip)
 public:
  void ShowTooltip() { Tooltip->SetAlpha(1); }
  void HideTooltip() { Tooltip->SetAlpha(0); }

 protected:
  // Starts hidden, whatever alpha the scene gave it.
  void OnWake() override { HideTooltip(); }

 private:
  engine::Linked<engine::CanvasGroup> Tooltip;
};
