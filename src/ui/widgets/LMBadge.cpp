#include "ui/widgets/LMBadge.h"

#include "core/LumoraGame.h"
#include "economy/wallet/Badges.h"

void LMBadge::OnFrame(float /*seconds*/) {
  if (m_badge.empty()) return;
  if (const auto game = LumoraGame::Get()) SetBadge(game->m_badges->IsBadgeActive(m_badge), "!");
}
