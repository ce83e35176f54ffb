#include "refdata/records/ScheduleRecords.h"

JSON_FIELDS(RDEventSchedule::TimeSlot, startTimestamp, endTimestamp)
JSON_FIELDS(RDEventSchedule, timeSlots, repeatingSchedule, comments)
JSON_FIELDS(RDRepeatingEventSchedule, iterationType, weeklyIterationStartDay, startHour, startMinute)
JSON_FIELDS(RDLocalNotification, localNotificationId, message, timeOffset, randomizationMinutes)
JSON_FIELDS(RDLocalNotificationEvent, scheduledTime, schedule, localNotifReference)
