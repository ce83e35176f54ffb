/*
 * Lists the JSON fields of the schedule and notification records.
 */
#include "refdata/records/ScheduleRecords.h"

#include "refdata/records/RecordType.h"

// A slot is stored inside its schedule's timeSlots, so it has fields but no table.
JSON_FIELDS(RDEventSchedule::TimeSlot, startTimestamp, endTimestamp)
TABLE_RECORD(RDEventSchedule, timeSlots, repeatingSchedule, comments)
TABLE_RECORD(RDRepeatingEventSchedule, iterationType, weeklyIterationStartDay, startHour, startMinute)
TABLE_RECORD(RDLocalNotification, localNotificationId, message, timeOffset, randomizationMinutes)
TABLE_RECORD(RDLocalNotificationEvent, scheduledTime, schedule, localNotifReference)
