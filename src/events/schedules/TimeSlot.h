/*
 * Holds a span of time, which counts as valid only when it ends after it starts.
 */
#pragma once
#include "engine/base/DateTime.h"

struct TimeSlot {
  engine::DateTime m_startTimestamp;  // both ends belong to the slot
  engine::DateTime m_endTimestamp;

  bool IsValid() const { return m_startTimestamp < m_endTimestamp; }
  bool IsActive(engine::DateTime time) const { return IsValid() && m_startTimestamp <= time && time <= m_endTimestamp; }
};
