/*
 * Works out when the device should show a notice and hands it over with a translated text.
 * ScheduleNotifications goes through the bonuses, the three kinds of live events and then the
 * events of the tables. Events give a moment in game time, which ScheduleNotification turns into
 * seconds left; bonuses give seconds left from the start. Both ways end in ScheduleIn, where what
 * is past is dropped and the rest is set on the device's clock. The order of calls matters for
 * notices that share an id.
 */
#include "app/notices/LMNotificationManager.h"

#include <algorithm>

#include "app/notices/LocalNotifications.h"
#include "bonuses/PlayerBonusController.h"
#include "core/LumoraGame.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "engine/scene/Object.h"
#include "events/collections/CollectionEvents.h"
#include "events/goals/GoalEvents.h"
#include "events/schedules/EventSchedules.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(LMNotificationManager)

static std::int64_t SecondsSince1970(engine::DateTime time) {
  // Whole seconds, as the division is one of integers: one and a half minutes after the start of
  // 1970 gives 90.
  return (time.Ticks() - engine::DateTime::FromUnix(0).Ticks()) / engine::TimeSpan::kPerSecond;
}

NotificationManager& LMNotificationManager::Create() {
  return *engine::Object::Make("Vexo.Library.LocalNotificationManager", &CasualGame::Get()->GetObject())
              ->Add<LMNotificationManager>();
}

bool LMNotificationManager::IsEnabled() const {
  const auto game = CasualGame::Get();
  // The game is tested for here, before the base class has its say; the methods that register and
  // schedule use it without a test, so they need it to exist.
  return game && game->IsGameReady() && NotificationManager::IsEnabled();
}

void LMNotificationManager::OnNotificationDataReady() {
  for (auto& notice : CasualGame::Get()->m_localNotifications->GetAll())
    RegisterNotification({notice->reference, notice->localNotificationId});
}

void LMNotificationManager::ScheduleNotifications() {
  const auto& bonuses = *LumoraGame::Get()->m_playerBonus;
  // Either bonus may be absent, and then no notice is planned for it.
  if (const auto& daily = bonuses.GetDailyBonus()) ScheduleBonus("daily_bonus_full", daily->GetSecondsUntilNextBonus());
  if (const auto& hourly = bonuses.GetHourlyBonus())
    ScheduleBonus("hourly_bonus_full", hourly->GetSecondsUntilNextBonus());
  const auto game = CasualGame::Get();
  ScheduleLiveEvents(game->m_collectionEvents->GetAllCollections());
  ScheduleLiveEvents(game->m_goalEvents->GetAll());
  ScheduleLiveEvents(game->m_teamLeaderboardEvents->GetAllLeaderboardEvents());
  ScheduleEvents();
}

void LMNotificationManager::ScheduleBonus(const std::string& reference, int secondsUntilNextBonus) {
  if (const auto record = CasualGame::Get()->m_localNotifications->Get(reference))
    ScheduleIn(secondsUntilNextBonus, *record);
}

// The device shows it by its own clock, which may differ from the game's.
void LMNotificationManager::ScheduleIn(std::int64_t seconds, const RDLocalNotification& record) {
  // A bonus that is ready now, or an event whose moment has passed, gets no notice.
  if (seconds <= 0) return;
  const std::int64_t now = engine::DeviceUtcNow().ToUnix();
  // Schedule takes milliseconds since 1970: with the device at second 1000 and 60 seconds to go,
  // it gets 1060000.
  Schedule(record.localNotificationId, Translate(record.message), (now + seconds) * 1000);
}

// Nobody is called back for what he can't play.
static bool IsForThisPlayer(const GameEvent& event) { return event.IsUnlocked() && event.PassesUserSegmentsCheck(); }

// The latest comes first: of two notices with one id the sooner one stays.
template <class Events>
void LMNotificationManager::ScheduleLiveEvents(Events events) {
  // Events that start on day 5 and day 3 are visited in this order, so if they share an id, the
  // one of day 3 is scheduled last.
  std::ranges::stable_sort(events, std::greater(), [](auto& event) { return event->ResourceStartTime(); });
  for (auto& event : events) {
    if (!event->IsScheduleValid() || !IsForThisPlayer(*event)) continue;
    // The start and the end are announced independently, and a reference without a record is
    // passed over. The record's offset is in minutes: -30 moves the notice 1800 seconds ahead of
    // the event's moment.
    for (auto& [reference, time] : {std::pair(event->GetStartNotification(), event->ResourceStartTime()),
                                    {event->GetEndNotification(), event->ResourceEndTime()}})
      if (const auto record = CasualGame::Get()->m_localNotifications->Get(reference))
        ScheduleNotification(SecondsSince1970(time) + engine::RoundToInt(double(record->timeOffset) * 60), *record);
  }
}

void LMNotificationManager::ScheduleEvents() {
  const auto game = CasualGame::Get();
  // The time belongs to the schedule and not to the event, so the pairs are collected first and
  // sorted afterwards.
  std::vector<std::pair<std::int64_t, std::shared_ptr<const RDLocalNotification>>> notices;
  for (auto& event : game->m_localNotificationEvents->GetAllEvents()) {
    const auto record = game->m_localNotifications->Get(event->localNotifReference);
    const auto schedule = game->m_schedules->Get(event->schedule);
    if (record && schedule->IsValid()) notices.emplace_back(SecondsSince1970(schedule->StartTime()), record);
  }
  // Only the times are compared; events with equal times keep the order of their table.
  std::ranges::stable_sort(notices, std::greater(), [](auto& notice) { return notice.first; });
  for (auto& [start, record] : notices)
    ScheduleNotification(start + engine::RoundToInt(double(record->timeOffset) * 60), *record);
}

void LMNotificationManager::ScheduleNotification(std::int64_t scheduledTime, const RDLocalNotification& record) {
  std::int64_t left = scheduledTime - CasualGame::Get()->GetTime();
  // Chance only delays. A notice that is already past must not be pushed into the future by it,
  // and one with a negative offset must not slip behind its event: 10 minutes ahead with a delay
  // of 12 would come 2 minutes late.
  if (left > 0 && record.randomizationMinutes > 0 && record.timeOffset >= 0)
    left += engine::TheRandom().Int(0, record.randomizationMinutes * 60);
  ScheduleIn(left, record);
}
