// The items themselves: looking them up, making, changing and deleting them.
#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"

namespace Inventory {

using Traits = BaseInventoryItem::ReservedItemTraits;

InventoryController::InventoryController(string softCurrencyName, string hardCurrencyName, GetUserIDFunc userIDFunc,
                                         GetCurrentTimeFuc currentTime, LogItemTransaction tallix, WebSend webInterface,
                                         IncrementCounter metrics)
    : m_softCurrencyName(std::move(softCurrencyName)),
      m_hardCurrencyName(std::move(hardCurrencyName)),
      m_GetUserID(std::move(userIDFunc)),
      m_GetCurrentTime(std::move(currentTime)),
      m_tallix(std::move(tallix)),
      m_webInterface(std::move(webInterface)),
      m_metricsController(std::move(metrics)) {}

// Update measures its sync delays from these two timers, so both start at zero. This alone doesn't
// make the store usable, since LoadContent must also have set bLoaded.
void InventoryController::Initialize() {
  timeSinceLastChange = timeSinceFirstChange = 0;
  m_bInitialized = true;
}

// LoadContent sets bLoaded even when the file couldn't be read, so ready doesn't mean that the
// file was understood; Save asks IsUnread for that as well.
bool InventoryController::IsReadyForUse() const { return m_bInitialized && bLoaded && !GetUserID().empty(); }

// ---------- looking up and making

int InventoryController::QuantityOfItem(const string& reference) const {
  // Zero stands for an unknown item and for a store that isn't ready, as well as for a true
  // quantity of 0.
  auto item = GetBaseItemFromReference(reference);
  return item ? item->Quantity() : 0;
}

// Answers null for a stored item too while the store isn't ready.
InventoryController::StoredItem InventoryController::GetBaseItemFromReference(const string& reference) const {
  auto* item = m_InventoryData.Find(reference);
  return item && IsReadyForUse() ? *item : nullptr;
}

// A batch under way still counts as dirty, because a refusal puts it back through
// MergeInFlightToDirty. The saved file carries this flag, so a restart before the answer doesn't
// forget the change.
bool InventoryController::itemIsDirty(const string& itemRef) const {
  return m_Dirty.contains(itemRef) || (m_InFlight && m_InFlight->contains(itemRef));
}

InventoryController::StoredItem InventoryController::GetOrCreateItem(const string& reference) {
  if (!m_bInitialized) {
    engine::LogError("Inventory not intialized");
    return nullptr;
  }
  if (!IsReadyForUse()) {
    engine::LogWarning("Inventory not ready for use - Must try a query first!");
    return nullptr;
  }
  if (!HasItem(reference) && !CreateItem(reference, true)) return nullptr;
  return m_InventoryData.at(reference);
}

// Puts a new object under the reference even if one is there, so callers ask HasItem first.
// ReadItem passes false, as the document itself says whether the item is dirty.
bool InventoryController::CreateItem(const string& reference, bool markAsDirty) {
  if (reference.empty()) {
    engine::LogError("Can't store with invalid accessor string");
    return false;
  }
  auto item = std::make_shared<BaseInventoryItem>(reference);
  m_InventoryData[reference] = item;
  // Must follow the storing above: MarkItemDirty passes over an item that isn't the stored one.
  if (markAsDirty) MarkItemDirty(item);
  return true;
}

// ---------- quantities

bool InventoryController::Transaction(const string& reference, int delta, const string& event_name,
                                      const string& source_sink, const std::optional<string>& tx_seq) {
  if (delta == 0 || !IsReadyForUse()) return false;
  // An item made here stays and is dirty, even if its limits then leave the quantity as it was and
  // the call answers false.
  if (!HasItem(reference) && !CreateItem(reference, true)) return false;
  // Added in 64 bits, so 2147483647 + 1 gives 2147483648 instead of overflowing before the checks
  // below.
  std::int64_t sum = std::int64_t(m_InventoryData.at(reference)->Quantity()) + delta;
  if (sum > INT32_MAX) engine::LogWarning("Transaction causes integer overflow");
  if (sum < INT32_MIN) engine::LogWarning("Transaction causes integer underflow");
  return SetItem(reference, VexoMath::ToInt(sum), event_name, source_sink, tx_seq);
}

bool InventoryController::Transaction(const string& reference, int delta, const string& event_name,
                                      const string& source_sink) {
  return Transaction(reference, delta, event_name, source_sink, std::nullopt);
}

// Each delta stands alone: one that fails neither stops the rest nor undoes those before it, and
// the caller isn't told.
void InventoryController::Transaction(const Deltas& deltas, const string& event_name, const string& source_sink,
                                      const std::optional<string>& tx_seq) {
  for (auto& [reference, delta] : deltas) Transaction(reference, delta, event_name, source_sink, tx_seq);
}

// Creates nothing: an unknown reference answers false.
bool InventoryController::SetItem(const string& reference, int quantity, const string& event_name,
                                  const string& source_sink, const std::optional<string>& tx_seq) {
  auto* item = m_InventoryData.Find(reference);
  return m_bInitialized && item && updateBaseInventoryItem(*item, quantity, event_name, source_sink, tx_seq);
}

// Zero still passes through the item's limits, so a minimum of 3 leaves 3. The item itself stays
// stored; DeleteItems removes it.
bool InventoryController::ClearItem(const string& itemRef, const string& event_name, const string& source_sink) {
  if (IsReadyForUse()) return SetItem(itemRef, 0, event_name, source_sink);
  engine::LogError("Inventory not ready for use - Must try a query first!");
  return false;
}

bool InventoryController::updateBaseInventoryItem(StoredItem item, int quantity, const string& event_name,
                                                  const string& source_sink, const std::optional<string>& tx_seq) {
  if (auto most = item->max_quantity()) quantity = std::min(quantity, *most);
  // Applied after the maximum, so the minimum wins if the two contradict each other.
  if (auto least = item->min_quantity()) quantity = std::max(quantity, *least);
  int before = item->Quantity();
  if (quantity == before) return false;
  // Logs the change that the limits left: from 8, a request for 13 with a maximum of 10 logs 2. It
  // comes before SetQuantity, so LogTransaction reports the balance from before the change.
  LogTransaction(*item, VexoMath::ToInt(std::int64_t(quantity) - before), event_name, source_sink, tx_seq);
  item->SetQuantity(quantity);
  MarkItemDirty(item);
  // Restarts only the wait for quiet. timeSinceFirstChange runs on, so steady changes can't put
  // off a sync beyond m_iMaxSyncDelay.
  timeSinceLastChange = 0;
  return true;
}

void InventoryController::LogTransaction(const BaseInventoryItem& item, int delta, const string& event_name,
                                         const string& source_sink, const std::optional<string>& tx_seq) {
  if (m_tallix) m_tallix(event_name, item.m_reference, delta, item.Quantity(), source_sink, tx_seq);
}

// ---------- traits

bool InventoryController::SetItemTrait(const string& reference, const string& traitKey, engine::JsonValue value) {
  return SetItemTrait(GetBaseItemFromReference(reference), traitKey, std::move(value));
}

// The old value isn't compared, so setting the same one again still marks the item and answers
// true.
bool InventoryController::SetItemTrait(const StoredItem& item, const string& traitKey, engine::JsonValue value) {
  if (!IsReadyForUse() || !item) return false;
  item->InternalSetTrait(traitKey, std::move(value));
  MarkItemDirty(item);
  return true;
}

// ---------- what the service hasn't got yet

// A view may still write to an item that was deleted, or that belonged to the player before. That goes nowhere.
void InventoryController::MarkItemDirty(const StoredItem& item) {
  ++m_changes;
  auto* stored = m_InventoryData.Find(item->m_reference);
  // Compares the objects, not just the references: after a delete and a new item under the same
  // name, the old pointer no longer matches.
  if (stored && *stored == item) m_Dirty[item->m_reference] = item;
}

// CutUpdates sends the quantity and the traits named dirty, so each trait must be marked for the
// service to get the whole item.
void InventoryController::MarkWholeItemDirty(const StoredItem& item) {
  for (auto& [name, value] : item->ViewModel().items()) item->MarkTraitDirty(name);
  MarkItemDirty(item);
}

void InventoryController::MarkAllDirty() {
  for (auto& [reference, item] : m_InventoryData) MarkWholeItemDirty(item);
}

// ---------- the end of items

void InventoryController::DeleteItems(const References& references) {
  for (auto& reference : references) {
    // Skips what isn't stored, so a reference listed twice is recorded for the service once.
    if (!m_InventoryData.erase(reference)) continue;
    ++m_changes;
    m_DeletedItems.push_back(reference);
    m_Dirty.erase(reference);
    // The request already built keeps its update; only the record of the batch changes. Even when
    // emptied, m_InFlight stays set, so no second batch starts before the answer.
    if (m_InFlight) m_InFlight->erase(reference);
  }
}

void InventoryController::ProcessExpiredItems() {
  int now = m_GetCurrentTime();
  // Gathered first, because DeleteItems erases from the map that this loop walks.
  References expired;
  // An end below 1 means that the item never expires. With now at 1000, an end of 1000 goes, while
  // 1001 and 0 stay.
  for (auto& [reference, item] : m_InventoryData)
    if (int end = item->ExpirationTime(); end >= 1 && end <= now) expired.push_back(reference);
  DeleteItems(expired);
}

}  // namespace Inventory
