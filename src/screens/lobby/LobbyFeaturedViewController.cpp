#include "screens/lobby/LobbyFeaturedViewController.h"

#include "events/live/GameEvent.h"

COMPONENT_FIELDS(LobbyFeaturedViewController, m_featuredView)

bool LobbyFeaturedViewController::ShouldShow(const GameEvent& gameEvent) const { return bool(gameEvent.m_lobbyBanner); }

int LobbyFeaturedViewController::GetEventPriority(const GameEvent& gameEvent) const {
  return gameEvent.m_lobbyBanner->m_data.sortOrder;
}
