/*
 * Divides a time slot into iterations of a fixed length and finds the one around a given time.
 * GetEarliestStartTime puts the record's hour and minute on the slot's first day and moves the
 * result to an anchor, from which GetCurrentTimeSlot counts whole durations. That count divides by
 * the duration, so IsValid must hold before the call.
 */
#include "events/schedules/RepeatingEventSchedule.h"

#include <algorithm>

using engine::DateTime;
using Type = RepeatingEventScheduleIterationType;

static constexpr int kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;

Type RepeatingEventSchedule::GetIterationType() const {
  return IsValid() ? m_repeatingScheduleData->iterationType : Type::None;
}

int RepeatingEventSchedule::GetIterationDurationInSeconds() const {
  // Reads the type straight from the record: GetIterationType calls IsValid, which calls this
  // method again.
  switch (m_repeatingScheduleData ? m_repeatingScheduleData->iterationType : Type::None) {
    case Type::Hourly:
      return kHour;
    case Type::Daily:
      return kDay;
    case Type::Weekly:
      return kWeek;
    case Type::Monthly:
      return 4 * kWeek;
    default:
      return 0;
  }
}

std::int64_t RepeatingEventSchedule::GetEarliestStartTime(const TimeSlot& slot) const {
  const auto& record = *m_repeatingScheduleData;
  const DateTime slotStart = slot.m_startTimestamp;
  const auto [startHour, startMinute] = std::pair(slotStart.GetParts().hour, slotStart.GetParts().minute);
  const int startDay = slotStart.WeekDay(), day = int(record.weeklyIterationStartDay);
  const std::int64_t start = slotStart.Date().ToUnix() + record.startHour * kHour + record.startMinute * 60;

  const bool isEarlierInDay = std::pair(record.startHour, record.startMinute) < std::pair(startHour, startMinute);
  switch (record.iterationType) {
    case Type::Hourly:
      return record.startMinute < startMinute ? start + kHour : start;
    case Type::Daily:
      return isEarlierInDay ? start + kDay : start;
    default: {
      const bool isEarlierInWeek = day < startDay || (day == startDay && isEarlierInDay);
      // With a slot that begins on weekday 3 and a record for day 1, two days back plus a week
      // gives five days later. Monthly records come here too.
      return start + kDay * (day - startDay) + (isEarlierInWeek ? kWeek : 0);
    }
  }
}

TimeSlot RepeatingEventSchedule::GetCurrentTimeSlot(const TimeSlot& slot, DateTime time) const {
  const std::int64_t duration = GetIterationDurationInSeconds(), earliest = GetEarliestStartTime(slot);
  // The division rounds toward zero, so a time less than one duration before the anchor gets the
  // anchor itself.
  const std::int64_t start = earliest + (time.ToUnix() - earliest) / duration * duration;
  return {time < slot.m_startTimestamp ? DateTime::Max() : DateTime::FromUnix(start),
          time >= slot.m_endTimestamp ? DateTime::Min()
                                      : std::min(DateTime::FromUnix(start + duration), slot.m_endTimestamp)};
}
