#include "events/schedules/EventSchedules.h"

std::shared_ptr<EventSchedule> EventSchedules::Get(const std::string& reference) {
  // Whoever names no schedule gets one of his own: what he opens in it concerns nobody else.
  if (reference.empty()) return std::make_shared<EventSchedule>(std::vector<TimeSlot>(), m_time);
  auto& schedule = m_cachedData[reference];
  if (schedule) return schedule;
  auto& data = m_dataStoreController->GetBaseStoreData();
  if (const auto record = data.CasualSchedules()->Get(reference)) {
    auto repeatingRecord = data.CasualRepeatingSchedules()->Get(record->repeatingSchedule);
    schedule = std::make_shared<EventSchedule>(*record, std::move(repeatingRecord), m_time);
  } else {
    schedule = std::make_shared<EventSchedule>(std::vector<TimeSlot>(), m_time);
  }
  return schedule;
}
