// A modifier that changes the game between two times, in place of those that ship.
#pragma once
#include "kit/RealGame.h"
#include "refdata/records/GameModifierRecords.h"
#include "refdata/records/ScheduleRecords.h"

inline void Modify(RealGame& game, const RDGameModifier& modifier, const char* from, const char* to) {
  RDGameModifierEvent event;
  event.reference = "event";
  event.gameModifier = modifier.reference;
  event.schedule = "schedule";
  RDEventSchedule schedule;
  schedule.reference = "schedule";
  schedule.timeSlots = {{engine::DateTime::Parse(from).value(), engine::DateTime::Parse(to).value()}};
  game.Data().GameModifiers_2_1->SetDocuments({modifier});
  game.Data().GameModifierEvents_2_1->SetDocuments({event});
  game.Data().Schedules_2_1->SetDocuments({schedule});
}
