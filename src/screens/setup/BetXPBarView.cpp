/*
 * Names the component fields of BetXPBarView; its behaviour is written in the header.
 */
#include "screens/setup/BetXPBarView.h"

COMPONENT_FIELDS(BetXPBarView, m_VisibilityAnimator, m_ProgressFill, m_VisibilityDuration)
