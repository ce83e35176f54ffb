#pragma once
#include <memory>

#include "events/schedules/TimeSlot.h"
#include "refdata/records/ScheduleRecords.h"

// Cuts a slot into iterations of equal length.
class RepeatingEventSchedule {
 public:
  explicit RepeatingEventSchedule(std::shared_ptr<const RDRepeatingEventSchedule> record)
      : m_repeatingScheduleData(std::move(record)) {}

  bool IsValid() const { return GetIterationDurationInSeconds() > 0; }
  RepeatingEventScheduleIterationType GetIterationType() const;
  int GetIterationDurationInSeconds() const;
  // The iteration of that time. Before the first one it is one that is still to come, in the last second of the slot
  // one without an end.
  TimeSlot GetCurrentTimeSlot(const TimeSlot& slot, engine::DateTime time) const;

 private:
  std::int64_t GetEarliestStartTime(const TimeSlot& slot) const;  // Unix seconds
  const std::shared_ptr<const RDRepeatingEventSchedule> m_repeatingScheduleData;
};
