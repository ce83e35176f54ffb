// The row of stages. The mouse wheel goes from one to the next.
#pragma once
#include "ui/widgets/LMScrollPanel.h"

class StageView;

class StageList : public LMScrollPanel {
  COMPONENT(StageList, LMScrollPanel)
 public:
  void BringToMiddle(const StageView& stage, bool isInstant);
  bool OnWheel(const engine::PointerEvent& event) override;
};
