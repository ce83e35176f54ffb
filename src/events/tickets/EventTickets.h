#pragma once
#include <map>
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

// Starts the windows of tickets, and takes a ticket away when its window is over: every ten seconds, and in the frame
// after a change of the inventory.
class EventTickets : public DepotController {
 public:
  using Tickets = engine::OrderedMap<std::string, EventTicket>;
  EventTickets(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDEventTicketItem>), m_game(game) {}
  void Update(float deltaTime) override;
  void CheckTickets();  // at once, for whoever has just granted one and asks for it

  // None before the game's first load is complete.
  const std::vector<EventTicket>& GetActiveTickets() const { return m_activeTickets; }
  // Those for one class of records, by the record that they open. Of two for the same record the later one counts.
  const Tickets& GetActiveTicketsForDepot(std::string_view depotClassName) const;

  // Lets the ticket for that record last until then, if it would be over before.
  void Prolong(std::string_view depotClassName, const std::string& reference, engine::DateTime end);

 private:
  void OnFreshTables() override { validationTimer = 0; }
  std::optional<EventTicket> Check(std::shared_ptr<const RDEventTicketItem> ticket);

  CasualGame& m_game;
  static constexpr float validationInterval = 10;  // seconds
  float validationTimer = 0;
  std::vector<EventTicket> m_activeTickets;
  std::map<std::string, Tickets, std::less<>> m_byDepot;
  int m_checkedChanges = 0;  // of the inventory
};
