#include "events/schedules/EventSchedules.h"

std::shared_ptr<EventSchedule> EventSchedules::Get(const std::string& reference) {
  // An event that names no schedule gets one of its own, so that a ticket which opens it opens nothing else.
  if (reference.empty()) return std::make_shared<EventSchedule>(std::vector<TimeSlot>(), m_time);
  return m_cachedData.Get(reference, [&] {
    const auto record = Data().CasualSchedules()->Get(reference);
    if (!record) return std::make_shared<EventSchedule>(std::vector<TimeSlot>(), m_time);
    return std::make_shared<EventSchedule>(*record, Data().CasualRepeatingSchedules()->Get(record->repeatingSchedule),
                                           m_time);
  });
}
