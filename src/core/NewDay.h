// The hour, in UTC, at which players get new gifts to send and their club's bonus: one earlier while this device has
// summer time.
#pragma once
#include "engine/base/DateTime.h"

inline int GetHourOfNewDay() { return engine::IsDaylightSaving(engine::DeviceUtcNow()) ? 15 : 16; }
