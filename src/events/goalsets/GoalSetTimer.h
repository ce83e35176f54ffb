// When an older goal set runs: once, or in cycles of equal length.
#pragma once
#include <optional>

#include "refdata/records/GoalRecords.h"

struct GoalSetTimer {
  engine::DateTime m_earliestActiveTime;
  engine::DateTime m_latestActiveTime;        // is no longer part of it, unlike the end of an event's time slot
  engine::TimeSpan m_cycleDurationTime = {};  // 0: the whole time is one cycle

  static std::optional<GoalSetTimer> Of(const RDGoalSet& record);  // none when an event gives the time

  bool IsActive(engine::DateTime time) const { return m_earliestActiveTime <= time && time < m_latestActiveTime; }
  // Of the cycle that holds the time.
  engine::DateTime GetLatestStartTime(engine::DateTime time) const;
  engine::DateTime GetEndTime(engine::DateTime time) const;
  // Cycles by their numbers, from 0 on.
  int GetCurrentIteration(engine::DateTime time) const;
  engine::DateTime GetCycleIterationStartTime(int iteration) const;
};
