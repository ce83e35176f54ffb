// Events that show an alert, and may show in the lobby as an icon or a banner that opens it again.
#pragma once
#include "events/alerts/Alerts.h"
#include "events/live/EventDepotController.h"

class AlertEvent : public GameEvent {
 public:
  using GameEvent::GameEvent;
  std::shared_ptr<Alert> m_alert;  // the one of the event's own name; none when there is none
};

class AlertEvents : public EventDepotController<RDAlertEvent, AlertEvent> {
 public:
  AlertEvents(CasualGame& game, CasualDataStoreController* dataStoreController, Alerts* alerts)
      : EventDepotController(game, dataStoreController), m_alerts(alerts) {}

 protected:
  std::shared_ptr<AlertEvent> Create(const std::string& reference) override {
    auto event = EventDepotController::Create(reference);
    if (event) event->m_alert = m_alerts->Get(reference);
    return event;
  }

 private:
  Alerts* const m_alerts;
};
