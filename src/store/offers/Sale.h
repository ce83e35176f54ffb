// One thing to buy: for real money, for an item such as gems, or for nothing.
//
//   const auto items = sale->GetItems();  // that are shown to the player
//   sale->Purchase(items, [](VexoPurchaseResult result, auto rewards) { ... });
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "refdata/records/StoreRecords.h"
#include "refdata/records/VexoPaymentProduct.h"
#include "store/catalogue/PurchaseItems.h"

class Sale {
 public:
  using Items = PurchaseItem::Items;
  using Lines = std::vector<std::shared_ptr<const PurchaseItem>>;
  using OnPurchased = std::function<void(VexoPurchaseResult result, std::vector<FinalizedReward> rewards)>;
  struct Terms {
    std::string reference;
    std::string badgeTextTop, badgeTextBottom;
    std::shared_ptr<const RDIAPProduct> iapProduct;  // none: no real money
    std::string virtualCurrency;
    int virtualCost = 0;
  };
  Sale(CasualGame& game, Terms terms, Lines lines)
      : m_game(game), m_terms(std::move(terms)), m_purchaseItems(std::move(lines)) {}

  const std::string& Reference() const { return m_terms.reference; }
  const std::string& BadgeTextTop() const { return m_terms.badgeTextTop; }
  const std::string& BadgeTextBottom() const { return m_terms.badgeTextBottom; }
  bool ShowsBadge() const { return !BadgeTextTop().empty() || !BadgeTextBottom().empty(); }
  const Lines& GetPurchaseItems() const { return m_purchaseItems; }
  bool GivesAllItShows() const;  // whatever doesn't is neither shown nor sold

  bool IsIAPPurchase() const { return m_terms.iapProduct != nullptr; }
  bool IsVirtualPurchase() const {
    return !IsIAPPurchase() && !m_terms.virtualCurrency.empty() && m_terms.virtualCost > 0;
  }
  const std::shared_ptr<const RDIAPProduct>& GetIAPProduct() const { return m_terms.iapProduct; }
  double GetIAPPrice() const { return IsIAPPurchase() ? double(m_terms.iapProduct->currencyCost) : 0; }
  const std::string& GetVirtualCurrency() const { return m_terms.virtualCurrency; }
  int GetVirtualCost() const { return m_terms.virtualCost; }
  bool IsAffordable() const;  // as far as it costs an item

  Items GetItems() const;                                    // what a purchase gives now
  void Purchase(Items items, OnPurchased onComplete) const;  // as they were shown, though they may be others now

 private:
  CasualGame& m_game;
  const Terms m_terms;
  const Lines m_purchaseItems;
};
