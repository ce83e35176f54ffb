// The base of the services of live events:
//
//   class AlertEvents : public EventDepotController<RDAlertEvent, AlertEvent> {
//     using EventDepotController::EventDepotController;
//   };
//   for (auto& event : alertEvents->GetActiveEvents()) ...
#pragma once
#include <vector>

#include "core/CasualGame.h"
#include "events/live/GameEvent.h"
#include "events/tickets/EventTickets.h"
#include "refdata/DepotController.h"

// All kinds of events alike.
class IEventDepotController {
 public:
  using GameEvents = std::vector<std::shared_ptr<GameEvent>>;
  virtual ~IEventDepotController() = default;
  virtual GameEvents GetAllGameEvents() = 0;  // of the visible records, active or not, in the order of the table
  virtual GameEvents GetActiveGameEvents() = 0;
  virtual void DownloadAssetBundles() = 0;
};

// Lets code that knows the kind work with Event, and code that doesn't with GameEvent. Event must
// derive from GameEvent and be constructible from the game and a shared record, and Record needs a
// reference and a kRecordName.
template <class Record, class Event>
class EventDepotController : public TypedDepotController<Record, Event, ForGood>, public IEventDepotController {
  using Base = TypedDepotController<Record, Event, ForGood>;

 public:
  EventDepotController(CasualGame& game, CasualDataStoreController* dataStoreController)
      : Base(dataStoreController), m_game(game) {}

  // Opened, if the player has a ticket for it.
  std::shared_ptr<Event> Get(const std::string& reference) override {
    // Without a ticket, or with one that has no window, the event keeps its own schedule. The
    // window is set again on every Get.
    auto event = Base::Get(reference);
    if (!event || !m_game.m_eventTickets) return event;
    const auto* ticket = m_game.m_eventTickets->GetActiveTicketsForDepot(kRecordName<Record>).Find(reference);
    if (ticket && ticket->m_window) {
      event->SetTemporarySchedule(ticket->m_window->m_startTimestamp, ticket->m_window->m_endTimestamp, true);
    }
    return event;
  }
  // Does nothing unless a kind of event overrides it.
  void DownloadAssetBundles() override {}

  GameEvents GetAllGameEvents() override {
    GameEvents events;
    for (auto& event : GetEvents()) events.push_back(event);
    return events;
  }
  // Goes through the virtual GetActiveEvents, so a kind that narrows its choice there narrows it
  // here too.
  GameEvents GetActiveGameEvents() override {
    GameEvents events;
    for (auto& event : GetActiveEvents()) events.push_back(event);
    return events;
  }
  virtual std::vector<std::shared_ptr<Event>> GetActiveEvents() {
    auto events = GetEvents();
    // The question isn't a mere read: it can set off OnIterationChanged when it reaches the
    // schedule.
    std::erase_if(events, [](auto& event) { return !event->IsResourceActive(); });
    return events;
  }

 protected:
  // Uses Get rather than the records alone, so that tickets have opened their events before anyone
  // asks which are active. Empty while there is no depot; records that yield no event are left
  // out.
  std::vector<std::shared_ptr<Event>> GetEvents() {
    std::vector<std::shared_ptr<Event>> events;
    if (const auto depot = this->GetDepot())
      for (auto& record : depot->GetDocuments())
        if (auto event = this->Get(record->reference)) events.push_back(std::move(event));
    return events;
  }
  // Gives null without a depot or a record of that reference, which Get passes on to its caller.
  std::shared_ptr<Event> Create(const std::string& reference) override {
    const auto depot = this->GetDepot();
    const auto record = depot ? depot->Get(reference) : nullptr;
    return record ? std::make_shared<Event>(m_game, record) : nullptr;
  }
  CasualGame& m_game;
};
