#include "events/live/LobbyFeatures.h"

#include "core/CasualGame.h"
#include "economy/player/UserProfiler.h"

engine::DateTime LobbyFeature::ResourceEndTime() {
  auto& secondsLeft = CasualGame::Get()->m_playerFacts->GetSecondsUntilDailyBonus;
  if (GetFeatureType() != RDLobbyFeature::FeatureType::DailyBonus || !secondsLeft) return GameEvent::ResourceEndTime();
  return CasualGame::Get()->GetCurrentTime() + engine::TimeSpan::Seconds(secondsLeft());
}
