#pragma once
#include <optional>

#include "engine/base/OrderedMap.h"
#include "events/schedules/TimeSlot.h"
#include "refdata/DepotController.h"
#include "refdata/records/ItemRecords.h"

class CasualGame;

struct EventTicket {
  std::shared_ptr<const RDEventTicketItem> m_ticket;
  std::optional<TimeSlot> m_window;  // none: it is open as long as the ticket is owned
};

// Starts the windows of tickets, and takes a ticket away when its window is over.
class EventTickets : public DepotController {
 public:
  EventTickets(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDEventTicketItem>), m_game(game) {}
  void Update(float deltaTime) override;

  // As of the last check, which also starts and ends the windows that are due. There is one every ten seconds, and when
  // the inventory has changed. None before the game's first load is complete.
  const std::vector<EventTicket>& GetActiveTickets() const;
  // Those for one class of records, by the record that they open. Of two for the same record the later one counts.
  engine::OrderedMap<std::string, EventTicket> GetActiveTicketsForDepot(std::string_view depotClassName) const;

 private:
  void OnFreshTables() override { m_checkedChanges.reset(); }
  std::optional<EventTicket> Check(std::shared_ptr<const RDEventTicketItem> ticket) const;

  CasualGame& m_game;
  static constexpr float validationInterval = 10;  // seconds
  float validationTimer = 0;
  mutable std::vector<EventTicket> m_activeTickets;
  mutable std::optional<int> m_checkedChanges;  // of the inventory; none: a check is due
};
