/*
 * Works out when a lobby button ends: a daily bonus with a countdown at hand ends at now plus that
 * countdown.
 */
#include "events/live/LobbyFeatures.h"

#include "core/CasualGame.h"
#include "economy/player/UserProfiler.h"

engine::DateTime LobbyFeature::ResourceEndTime() {
  auto& secondsLeft = m_game.m_playerFacts->GetSecondsUntilDailyBonus;
  if (GetFeatureType() != RDLobbyFeature::FeatureType::DailyBonus || !secondsLeft) return GameEvent::ResourceEndTime();
  return m_game.GetCurrentTime() + engine::TimeSpan::Seconds(secondsLeft());
}
