/*
 * Decides whether an event runs for this player and notices when its schedule moves to a new
 * iteration. Questions about time go through GetSchedule, which reports a change before it hands
 * out the schedule.
 */
#include "events/live/GameEvent.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/gates/LevelGates.h"
#include "economy/player/UserSegments.h"
#include "events/schedules/EventSchedules.h"

// The members' order in the class matters: the icon and banner read the record before it is moved
// into m_gameEvent, and the schedule reads m_gameEvent after that.
GameEvent::GameEvent(CasualGame& game, std::string reference, std::string resourceType,
                     std::shared_ptr<const IRDGameEvent> record)
    : m_reference(std::move(reference)),
      m_hudIcon(game.m_hudIconController->GetHudIcon(record->GetHudIconReference())),
      m_lobbyBanner(game.m_lobbyBanners->Get(record->GetLobbyBannerReference())),
      m_game(game),
      m_resourceType(std::move(resourceType)),
      m_gameEvent(std::move(record)),
      // Its own, since a ticket opens this event and none of all that runs at the same times.
      m_schedule(std::make_shared<EventSchedule>(*game.m_schedules->Get(m_gameEvent->GetScheduleReference()))) {}

bool GameEvent::IsResourceActive(bool ignoreLevelGate) {
  return !IsDisabled() && (ignoreLevelGate || IsUnlocked()) &&
         (IsAvailableOffline() || m_game.IsOnlineAndTimeValid()) && PassesUserSegmentsCheck() &&
         GetSchedule().IsActive();
}

bool GameEvent::IsUnlocked() const { return m_game.m_levelGates->IsUnlocked(m_resourceType); }

bool GameEvent::PassesUserSegmentsCheck() const {
  return m_game.m_userSegments->FitsAll(m_gameEvent->GetUserSegmentReferences());
}

// While the schedule is inactive the last iteration is kept, so an end alone reports nothing.
EventSchedule& GameEvent::GetSchedule() {
  if (m_schedule->IsActive()) SetIteration(m_schedule->GetCurrentIteration());
  return *m_schedule;
}

void GameEvent::SetIteration(int iteration) {
  // Stored before the callback, so that a callback asking for the schedule again isn't called a
  // second time.
  const int last = std::exchange(m_lastScheduleIteration, iteration);
  if (last != iteration) OnIterationChanged(iteration, last);
}

void GameEvent::SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension) {
  m_schedule->SetTemporaryTimeSlot(startTime, endTime, allowExtension);
  SetIteration(m_schedule->GetCurrentIteration());
}
