#pragma once
#include <map>

#include "events/schedules/EventSchedule.h"
#include "refdata/DepotController.h"

class EventSchedules : public DepotController {
 public:
  EventSchedules(CasualDataStoreController* dataStoreController, const VexoTimeController* time)
      : DepotController(dataStoreController, kRecordName<RDEventSchedule>), m_time(time) {}

  // Never none: a reference without a record gives a schedule without slots.
  std::shared_ptr<EventSchedule> Get(const std::string& reference);
  void OnDataUpdated() override { m_cachedData.clear(); }

 private:
  const VexoTimeController* const m_time;
  std::map<std::string, std::shared_ptr<EventSchedule>> m_cachedData;
};
