#include "ui/widgets/LMBadge.h"

#include "core/LumoraGame.h"
#include "economy/wallet/Badges.h"

COMPONENT_FIELDS(LMBadge, m_Vis, m_Text, m_badge)

void LMBadge::OnFrame(float /*seconds*/) {
  if (m_badge.empty()) return;
  if (const auto game = LumoraGame::Get()) SetBadge(game->m_badges->IsBadgeActive(m_badge), "!");
}
