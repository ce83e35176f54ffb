/*
 * Keeps the list of tickets that are open now, and stores their windows as traits of the inventory
 * items. Update decides when to look, CheckTickets rebuilds both lists from the tables, and Check
 * starts, stretches or ends the window of one ticket. Prolong changes only the item, so the lists
 * show the new end after the next check.
 */
#include "events/tickets/EventTickets.h"

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"

namespace {

class EventTicketItem : public Item {
 public:
  int ExpiresAt() const { return GetTraitInt("expires_at", -1); }  // Unix seconds
  // An item without a stored start gets one from its end: 5000 with a duration of 3600 gives 1400.
  int StartedAt(int duration) const { return GetTraitInt("started_at", ExpiresAt() - duration); }
  bool IsActivated() const { return GetTraitInt("isActivated") > 0; }
  void Activate(int startedAt, int expiresAt) {
    SetItemTrait("isActivated", 1);
    SetItemTrait("started_at", startedAt);
    SetItemTrait("expires_at", expiresAt);
  }
  void Prolong(int expiresAt) { SetItemTrait("expires_at", expiresAt); }
  void Deactivate() { SetItemTrait("isActivated", 0); }
};

}  // namespace

void EventTickets::Update(float deltaTime) {
  validationTimer -= deltaTime;
  // A timer set to 0 falls below zero with the next positive deltaTime, which is how Prolong and
  // fresh tables ask for a check.
  if (validationTimer < 0 || m_checkedChanges != m_game.m_inventory->CountChanges()) CheckTickets();
}

void EventTickets::CheckTickets() {
  // Returns before the timer is reset, so the check is tried again in each frame until the game is
  // ready.
  if (!m_game.IsGameReady()) return;
  validationTimer = validationInterval;
  m_activeTickets.clear();
  m_byDepot.clear();
  for (auto& record : Data().EventTicketItems()->GetDocuments()) {
    auto ticket = Check(record);
    if (!ticket) continue;
    // Copied here before the next line moves the ticket away.
    m_byDepot[record->eventDepot][record->itemReference] = *ticket;
    m_activeTickets.push_back(std::move(*ticket));
  }
  // Counted after the loop, so that what Check itself takes from the inventory doesn't set off
  // another check.
  m_checkedChanges = m_game.m_inventory->CountChanges();
}

const EventTickets::Tickets& EventTickets::GetActiveTicketsForDepot(std::string_view depotClassName) const {
  static const Tickets kNone;
  const auto found = m_byDepot.find(depotClassName);
  return found == m_byDepot.end() ? kNone : found->second;
}

void EventTickets::Prolong(std::string_view depotClassName, const std::string& reference, engine::DateTime end) {
  const auto* ticket = GetActiveTicketsForDepot(depotClassName).Find(reference);
  if (!ticket || !ticket->m_window || ticket->m_window->m_endTimestamp >= end) return;
  m_game.m_inventory->GetItem<EventTicketItem>(ticket->m_ticket->reference)->Prolong(end.ToUnix());
  validationTimer = 0;
}

std::optional<EventTicket> EventTickets::Check(std::shared_ptr<const RDEventTicketItem> ticket) {
  auto& inventory = *m_game.m_inventory;
  const std::string& reference = ticket->reference;
  const int owned = inventory.QuantityOfItem(reference);
  // While offline or without a valid time no ticket is active, but its item is left as it is.
  if (owned < 1 || !m_game.IsOnlineAndTimeValid()) return {};
  if (ticket->duration < 1) return EventTicket{std::move(ticket), {}};

  const auto item = inventory.GetItem<EventTicketItem>(reference);
  const int now = m_game.GetTime();
  auto take = [&](int count) {
    inventory.Transaction(reference, -count, "ticket_expiration", "event_ticket_controller");
  };
  // One ticket always remains to carry the traits: of three, two are taken.
  if (owned > 1) take(owned - 1);  // another one stretches a window that is open
  const int start = item->StartedAt(ticket->duration);
  // A start that lies ahead counts as not activated unless the clock is known to be behind, and
  // the window then begins anew.
  const bool isActivated = item->IsActivated() && (!m_game.m_time->LiesAhead(start) || m_game.m_time->IsBehind());
  if (owned > 1 || !isActivated) {
    const bool isOpen = isActivated && item->ExpiresAt() >= now;
    const int end = VexoMath::Sum(now, ticket->duration);
    // A further ticket counts from now and isn't added to the old end. At 1000 with a duration of
    // 600, an end of 1300 becomes 1600, while one of 1900 stays.
    isOpen ? item->Activate(std::min(start, now), std::max(end, item->ExpiresAt())) : item->Activate(now, end);
  } else if (item->ExpiresAt() < now) {
    // If the trait stayed on the item, a ticket granted later would count as activated with a
    // window already over, and be taken at once.
    item->Deactivate();
    take(1);
    return {};
  }
  return EventTicket{ticket, TimeSlot{engine::DateTime::FromUnix(item->StartedAt(ticket->duration)),
                                      engine::DateTime::FromUnix(item->ExpiresAt())}};
}
