#include "analytics/CasualTime.h"

#include "core/web/VexoTimeController.h"

// Services still report while the game object goes.
engine::DateTime CasualTime::GetDateTime() const { return m_game ? m_game->GetCurrentTime() : engine::DeviceUtcNow(); }
bool CasualTime::IsTimeAccurate() const { return m_game && m_game->m_time->IsTimeAccurate(); }
