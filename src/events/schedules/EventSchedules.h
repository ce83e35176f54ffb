#pragma once

#include "events/schedules/EventSchedule.h"
#include "refdata/DepotController.h"

class EventSchedules : public DepotController {
 public:
  EventSchedules(CasualDataStoreController* dataStoreController, const VexoTimeController* time)
      : DepotController(dataStoreController, kRecordName<RDEventSchedule>), m_time(time) {}

  // Never none: a reference without a record gives a schedule without slots.
  std::shared_ptr<EventSchedule> Get(const std::string& reference);

 private:
  const VexoTimeController* const m_time;
  Kept<EventSchedule, UntilFreshData> m_cachedData{this};
};
