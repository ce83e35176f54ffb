/*
 * Works out from a record when a goal set runs and where its cycles begin and end. Of fixes the
 * first start, the end and the cycle length, and the other methods reckon from these alone, so
 * each cycle starts a whole number of lengths after the first.
 */
#include "events/goalsets/GoalSetTimer.h"

using engine::DateTime, engine::TimeSpan;

static TimeSpan GetCycleDuration(const RDGoalSetCycleSchedule& cycle) {
  return TimeSpan::Hours(cycle.startDay == GoalSetCycleStartDay::Any ? cycle.DAILY_CYCLE_DURATION_IN_HOURS
                                                                     : cycle.WEEKLY_CYCLE_DURATION_IN_HOURS);
}

// The first start of a cycle from that time on.
static DateTime GetFirstCycle(const RDGoalSetCycleSchedule& cycle, DateTime time) {
  const bool isDaily = cycle.startDay == GoalSetCycleStartDay::Any;
  // From weekday 4 to start day 1 it is (1 - 4 + 7) % 7 = 4 days; the same weekday gives 0.
  const int daysUntil = isDaily ? 0 : (int(cycle.startDay) - time.WeekDay() + 7) % 7;
  const DateTime first = time.Date() + TimeSpan::Days(daysUntil) + TimeSpan::Hours(cycle.startHour) +
                         TimeSpan::Seconds(cycle.startMinute * 60.);
  // On the right day the hour may have passed already, and then the next cycle is the first.
  return first < time ? first + GetCycleDuration(cycle) : first;
}

std::optional<GoalSetTimer> GoalSetTimer::Of(const RDGoalSet& record) {
  if (record.scheduleType == GoalSetScheduleType::AllTime)
    return GoalSetTimer{record.startTimestamp, record.endTimestamp};
  if (record.scheduleType != GoalSetScheduleType::Cycling) return {};
  return GoalSetTimer{GetFirstCycle(record.cycleSchedule, record.startTimestamp), record.endTimestamp,
                      GetCycleDuration(record.cycleSchedule)};
}

DateTime GoalSetTimer::GetLatestStartTime(DateTime time) const {
  if (m_cycleDurationTime == TimeSpan()) return m_earliestActiveTime;
  // With cycles of 24 hours, 50 hours after the first start leave a remainder of 2, so the cycle
  // began at 48.
  return time - TimeSpan{(time - m_earliestActiveTime).ticks % m_cycleDurationTime.ticks};
}

DateTime GoalSetTimer::GetEndTime(DateTime time) const {
  return m_cycleDurationTime == TimeSpan() ? m_latestActiveTime : GetLatestStartTime(time) + m_cycleDurationTime;
}

int GoalSetTimer::GetCurrentIteration(DateTime time) const {
  return m_cycleDurationTime == TimeSpan() ? 0 : int((time - m_earliestActiveTime).ticks / m_cycleDurationTime.ticks);
}

DateTime GoalSetTimer::GetCycleIterationStartTime(int iteration) const {
  return m_earliestActiveTime + TimeSpan{m_cycleDurationTime.ticks * iteration};
}
