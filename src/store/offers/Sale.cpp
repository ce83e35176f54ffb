/*
 * Checks and carries out a single sale. Real money goes through the payment provider, with the
 * shown items in the payload, and the answer comes by callback; other sales are settled here at
 * once, and onComplete runs before Purchase returns.
 */
#include "store/offers/Sale.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "store/catalogue/Stores.h"

bool Sale::GivesAllItShows() const {
  return !m_purchaseItems.empty() && std::ranges::all_of(m_purchaseItems, &PurchaseItem::GivesSomething);
}

bool Sale::IsAffordable() const {
  return !IsVirtualPurchase() || m_game.m_inventory->QuantityOfItem(m_terms.virtualCurrency) >= m_terms.virtualCost;
}

Sale::Items Sale::GetItems() const {
  Items items;
  for (auto& line : m_purchaseItems) line->AddTo(items);
  return items;
}

void Sale::Purchase(Items items, OnPurchased onComplete) const {
  // onComplete is called without a check, so it must be set.
  if (items.empty() || !IsAffordable()) return onComplete(VexoPurchaseResult::Failed, {});
  if (IsIAPPurchase())
    return m_game.m_paymentProvider->Purchase(
        m_terms.iapProduct->vendorID, {.items = std::move(items), .reference = Reference()},
        [onComplete = std::move(onComplete)](VexoPurchaseResult result, auto*, std::vector<FinalizedReward> rewards) {
          onComplete(result, std::move(rewards));
        });
  RewardGroup group;
  for (auto& [item, quantity] : items) group.AddReward(item, quantity);
  // Checked before the currency is taken, so a full purse costs the player nothing. Sales that
  // cost nothing skip this check.
  if (IsVirtualPurchase() && !m_game.m_stores->HasRoomFor(group)) return onComplete(VexoPurchaseResult::PurseFull, {});
  if (IsVirtualPurchase())
    m_game.m_inventory->Transaction(m_terms.virtualCurrency, -m_terms.virtualCost, "virtual_purchase", Reference());
  auto rewards =
      m_game.Transaction(group, IsVirtualPurchase() ? "virtual_purchase_rewards" : "collect_reward_offer", Reference());
  onComplete(VexoPurchaseResult::Success, std::move(rewards));
}
