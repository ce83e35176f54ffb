// When things happen: time slots, how they repeat, and notifications that follow them.
#pragma once
#include "engine/base/DateTime.h"
#include "refdata/records/BaseEntityDocument.h"
#include "refdata/records/Ref.h"

struct RDEventSchedule : BaseEntityDocument {
  struct TimeSlot {
    engine::DateTime startTimestamp;  // UTC
    engine::DateTime endTimestamp;
    JSON_LISTED
  };
  std::vector<TimeSlot> timeSlots;
  Ref<RDRepeatingEventSchedule> repeatingSchedule;  // cuts every slot into iterations
  std::string comments;
  JSON_LISTED_FROM(BaseEntityDocument)
};

enum class RepeatingEventScheduleIterationType : std::int32_t { Hourly, Daily, Weekly, Monthly, None = 999 };
JSON_ENUM(RepeatingEventScheduleIterationType, Hourly, Daily, Weekly, Monthly, None)

enum class DayOfWeek : std::int32_t { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };
JSON_ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday)

struct RDRepeatingEventSchedule : BaseEntityDocument {
  RepeatingEventScheduleIterationType iterationType = RepeatingEventScheduleIterationType::Hourly;
  DayOfWeek weeklyIterationStartDay = DayOfWeek::Sunday;
  int startHour = 0;  // UTC
  int startMinute = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLocalNotification : BaseEntityDocument {
  int localNotificationId = -1;
  std::string message;
  float timeOffset = 0;  // minutes from the time it belongs to
  int randomizationMinutes = 0;
  JSON_LISTED_FROM(BaseEntityDocument)
};

struct RDLocalNotificationEvent : BaseEntityDocument {
  engine::DateTime scheduledTime;  // older form of the schedule
  Ref<RDEventSchedule> schedule;
  Ref<RDLocalNotification> localNotifReference;
  JSON_LISTED_FROM(BaseEntityDocument)
};
