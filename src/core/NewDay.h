// The hour, in UTC, at which players get new gifts to send and their club's bonus: one earlier while this device has
// summer time.
#pragma once
#include "engine/base/DateTime.h"

constexpr int kNewDayInSummer = 15, kNewDayInWinter = 16;

inline int GetHourOfNewDay() {
  return engine::IsDaylightSaving(engine::DeviceUtcNow()) ? kNewDayInSummer : kNewDayInWinter;
}
