/*
 * Grants a paid purchase and settles it with the purchase service. Claim writes the transaction id
 * into the record item, lets the caller hand out the goods and sends the inventory; a second Claim
 * of the same id answers true without granting. Update has to run regularly: it notes which items
 * the service has come to know, which CanGrant depends on, and finalises the recorded ids one at a
 * time.
 */
#include "store/purchases/PurchaseClaims.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <sstream>

#include "engine/base/Log.h"
#include "store/purchases/PurchaseReply.h"

static constexpr const char* kGranted = "granted_purchases";

PurchaseClaims::PurchaseClaims(Inventory::InventoryController& inventory, std::string finalizePurchaseURL,
                               WebSend webInterface, LogFailure logFailure)
    : m_inventory(inventory),
      m_finalizePurchaseURL(std::move(finalizePurchaseURL)),
      m_webInterface(std::move(webInterface)),
      m_logFailure(std::move(logFailure)),
      m_expected{kRecord} {}

// Tables may name no item where one should stand.
void PurchaseClaims::Expect(const Items& items) {
  for (auto& item : items)
    if (!item.empty() && !m_known.contains(item)) m_expected.insert(item);
}

bool PurchaseClaims::CanGrant(const Items& items) {
  Expect(items);
  const auto isKnown = [&](const std::string& item) { return item.empty() || m_known.contains(item); };
  return m_inventory.IsReadyForUse() && isKnown(kRecord) && std::ranges::all_of(items, isKnown);
}

// The ids are kept as one text with spaces between them, so "a1 b2" reads as two ids, and an id
// must hold no space itself. Without a record item the list is empty.
std::vector<std::string> PurchaseClaims::Granted() const {
  std::vector<std::string> ids;
  auto record = m_inventory.GetBaseItemFromReference(kRecord);
  std::istringstream texts(record ? record->GetTraitString(kGranted, "") : "");
  for (std::string id; texts >> id;) ids.push_back(id);
  return ids;
}

void PurchaseClaims::Remember(const std::vector<std::string>& transactionIDs) {
  m_inventory.SetItemTrait(kRecord, kGranted, fmt::format("{}", fmt::join(transactionIDs, " ")));
}

bool PurchaseClaims::IsGranted(const std::string& transactionID) const {
  return m_finalized.contains(transactionID) || std::ranges::count(Granted(), transactionID) > 0;
}

bool PurchaseClaims::Claim(const std::string& transactionID, const Items& items, const std::function<void()>& grant) {
  // Asked before CanGrant, so that a purchase granted earlier is answered with true even while the
  // inventory takes no changes.
  if (IsGranted(transactionID)) return true;
  if (!CanGrant(items)) return false;
  auto ids = Granted();
  ids.push_back(transactionID);
  Remember(ids);
  grant();
  m_inventory.SendInventory();
  m_pause.Skip();
  return true;
}

void PurchaseClaims::Update(float deltaTime) {
  if (!m_inventory.HasServiceAnswered()) return;
  // The service knows an item as soon as nothing of it is unsent.
  std::erase_if(m_expected, [&](auto& item) {
    // The condition does the move itself: an item leaves m_expected as it enters m_known.
    return m_inventory.GetItem(item) && !m_inventory.itemIsDirty(item) && m_known.insert(item).second;
  });
  if (m_inventory.itemIsDirty(kRecord)) return;
  m_pause.Pass(deltaTime);
  if (m_isFinalizing || !m_pause.IsOver()) return;
  const auto ids = Granted();
  // With a and b recorded and a failing, b is tried next; then the round ends, m_tried is emptied
  // and a waits for the pause.
  auto next = std::ranges::find_if(ids, [&](auto& id) { return !m_tried.contains(id); });
  if (next != ids.end()) return Finalize(*next);
  if (ids.empty()) m_pause.Reset();
  m_tried.clear();
  m_pause.Begin();
}

void PurchaseClaims::Finalize(const std::string& transactionID) {
  m_isFinalizing = true;
  m_tried.insert(transactionID);
  auto request = std::make_shared<WebRequest>(
      m_finalizePurchaseURL, engine::Bind(this, [this, transactionID](const WebResponse& response, const WebRequest&) {
        m_isFinalizing = false;
        if (!ReadPurchaseReply(response)) {
          const std::string reason = response.ResponseText.value_or("");
          engine::LogError("IAP finalization failed: {}", reason);
          if (m_logFailure) m_logFailure(transactionID, reason);
          return;
        }
        m_pause.Reset();
        m_finalized.insert(transactionID);
        // Read anew, since another purchase may have been claimed while the request was under way.
        auto ids = Granted();
        if (std::erase(ids, transactionID) > 0) Remember(ids);
      }));
  request->m_parameters["transaction_id"] = transactionID;
  m_webInterface(std::move(request));
}
