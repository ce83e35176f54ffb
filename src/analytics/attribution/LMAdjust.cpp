#include "analytics/attribution/LMAdjust.h"

void LMAdjust::OnWake() {
  VexoAdjust::OnWake();
  RegisterEvent(int(LMAdjustEvent::EVENT_PLAYER_HIT_LEVEL_3), m_levelThreeToken);
}
