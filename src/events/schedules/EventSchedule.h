#pragma once
#include <optional>
#include <vector>

#include "events/schedules/RepeatingEventSchedule.h"

class VexoTimeController;

// Says whether something runs now, from when to when, and for the how manieth time. The current slot is the one that
// holds this moment or, when there is none, the next to come: then start and end lie ahead.
class EventSchedule {
 public:
  EventSchedule(const RDEventSchedule& record, std::shared_ptr<const RDRepeatingEventSchedule> repeatingRecord,
                const VexoTimeController* time);
  EventSchedule(std::vector<TimeSlot> timeSlots, const VexoTimeController* time)
      : m_timeSlots(std::move(timeSlots)), m_repeatingSchedule(nullptr), m_time(time) {}

  bool IsActive();
  bool IsValid() { return GetCurrentTimeSlot().has_value(); }
  std::optional<TimeSlot> GetCurrentTimeSlot();
  std::optional<TimeSlot> GetTimeSlotForDateTime(engine::DateTime time) const;  // the one that holds that time
  std::optional<TimeSlot> GetOwnTimeSlot(engine::DateTime time) const;          // the same without the temporary slot
  // The current slot as all players have it: theirs while one runs, and one that a temporary slot makes longer ends
  // when it does for others.
  std::optional<TimeSlot> GetSharedTimeSlot();
  // Without a slot an event starts at the end of all times and ends at their beginning.
  engine::DateTime StartTime();
  engine::DateTime EndTime();
  int GetStartTimeInUnixSeconds() { return StartTime().ToUnix(); }
  // The start of the running slot in Unix seconds, which is the name of this iteration; -1 while nothing runs.
  int GetCurrentIteration();
  RepeatingEventScheduleIterationType GetRepeatingType() const { return m_repeatingSchedule.GetIterationType(); }

  // Opens a slot that goes first while it lasts. With `allowExtension` one that runs keeps its start.
  void SetTemporaryTimeSlot(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension);

 private:
  std::optional<TimeSlot> GetNextTimeSlot(engine::DateTime now) const;

  std::optional<TimeSlot> m_currentTimeSlot;  // kept as long as it runs
  const std::vector<TimeSlot> m_timeSlots;
  std::optional<TimeSlot> m_temporaryTimeSlot;
  const RepeatingEventSchedule m_repeatingSchedule;
  const VexoTimeController* const m_time;
};
