#include "screens/lobby/StageList.h"

#include "screens/lobby/StageView.h"

COMPONENT_FIELDS(StageList)

void StageList::BringToMiddle(const StageView& stage, bool isInstant) {
  SetVelocity({});
  SetAutoScrollTarget(GetContent()->GetRect()->GetAnchoredPosition().x - stage.GetPlace(), 0, isInstant);
}

bool StageList::OnWheel(const engine::PointerEvent& event) {
  if (IsAutoScrolling()) return true;
  const float way = event.wheel.x + event.wheel.y < 0 ? 1.f : -1.f;
  const StageView* next = nullptr;
  for (auto* stage : GetContent()->GetAllInChildren<StageView>())
    if (stage->GetPlace() * way > 1 && (!next || stage->GetPlace() * way < next->GetPlace() * way)) next = stage;
  if (next) BringToMiddle(*next, false);
  return true;
}
