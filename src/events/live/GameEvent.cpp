#include "events/live/GameEvent.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/gates/LevelGates.h"
#include "economy/player/UserSegments.h"
#include "events/schedules/EventSchedules.h"

GameEvent::GameEvent(std::string reference, std::string resourceType, std::shared_ptr<const IRDGameEvent> record)
    : m_reference(std::move(reference)),
      m_hudIcon(CasualGame::Get()->m_hudIconController->GetHudIcon(record->GetHudIconReference())),
      m_lobbyBanner(CasualGame::Get()->m_lobbyBanners->Get(record->GetLobbyBannerReference())),
      m_resourceType(std::move(resourceType)),
      m_gameEvent(std::move(record)),
      m_schedule(CasualGame::Get()->m_schedules->Get(m_gameEvent->GetScheduleReference())) {}

bool GameEvent::IsResourceActive(bool ignoreLevelGate) {
  const auto game = CasualGame::Get();
  return !IsDisabled() && (ignoreLevelGate || game->m_levelGates->IsUnlocked(m_resourceType)) &&
         (IsAvailableOffline() || game->IsOnlineAndTimeValid()) && PassesUserSegmentsCheck() &&
         GetSchedule().IsActive();
}

bool GameEvent::PassesUserSegmentsCheck() const {
  const auto game = CasualGame::Get();
  const auto names = m_gameEvent->GetUserSegmentReferences();
  return std::all_of(names.begin(), names.end(), [&](auto& name) {
    const auto segment = game->m_userSegments->Get(name);
    return !segment || segment->Evaluates(*game->m_userProfiler);
  });
}

EventSchedule& GameEvent::GetSchedule() {
  if (m_schedule->IsActive()) SetIteration(m_schedule->GetCurrentIteration());
  return *m_schedule;
}

void GameEvent::SetIteration(int iteration) {
  const int last = std::exchange(m_lastScheduleIteration, iteration);
  if (last != iteration) OnIterationChanged(iteration, last);
}

void GameEvent::SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension) {
  m_schedule->SetTemporaryTimeSlot(startTime, endTime, allowExtension);
  SetIteration(m_schedule->GetCurrentIteration());
}
