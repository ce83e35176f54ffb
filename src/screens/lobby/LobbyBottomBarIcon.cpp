#include "screens/lobby/LobbyBottomBarIcon.h"

COMPONENT_FIELDS(LobbyBottomBarIcon, m_Badge, m_Button, m_originalColor, m_disabledColor)
