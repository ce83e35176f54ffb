// The tables of notices: their texts, and those that come at fixed times.
#pragma once
#include "refdata/DepotController.h"
#include "refdata/records/ScheduleRecords.h"

// Finds a notice by its reference; the record holds the message, the device's id, the offset in
// minutes and the minutes of random delay.
class LocalNotifications : public DepotController {
 public:
  explicit LocalNotifications(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLocalNotification>) {}
  std::vector<std::shared_ptr<const RDLocalNotification>> GetAll() const {
    return Data().LocalNotifications()->GetDocuments();
  }
  // Callers test the result, and plan nothing when it is empty.
  std::shared_ptr<const RDLocalNotification> Get(const std::string& reference) const {
    return Data().LocalNotifications()->Get(reference);
  }
};

// An event holds no text or time itself, but refers to a notice and a schedule, which
// LMNotificationManager::ScheduleEvents brings together.
class LocalNotificationEvents : public DepotController {
 public:
  explicit LocalNotificationEvents(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDLocalNotificationEvent>) {}
  std::vector<std::shared_ptr<const RDLocalNotificationEvent>> GetAllEvents() const {
    return Data().LocalNotificationEvents()->GetDocuments();
  }
};
