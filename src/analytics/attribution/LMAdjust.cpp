/*
 * Ties the level 3 event to its token on waking.
 */
#include "analytics/attribution/LMAdjust.h"

COMPONENT_FIELDS(LMAdjust, m_levelThreeToken, m_revenueToken)

void LMAdjust::OnWake() {
  VexoAdjust::OnWake();
  RegisterEvent(int(LMAdjustEvent::EVENT_PLAYER_HIT_LEVEL_3), m_levelThreeToken);
}
