/*
 * Builds each offer once from its record and then picks the sale that suits the player. Listed
 * sales are tried first, in their order; if none fits, the IAP segment names a price, and the
 * player's level chooses among the sales generated for it. These are all made in the constructor,
 * so picking one later is only a lookup.
 */
#include "store/offers/DynamicOffers.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "store/catalogue/PriceSets.h"
#include "store/offers/Sales_Legacy2019.h"

DynamicOffer::DynamicOffer(CasualGame& game, const RDDynamicOffer& record, const std::string& offerSet)
    : m_game(game),
      m_viewDurationInMinutes(record.viewDurationInMinutes),
      m_iapSegment(game.m_iapSegments->Get(record.IAPSegment)) {
  AddSaleSegments(record);
  if (!m_iapSegment) return;
  for (auto& price : m_iapSegment->GetAllIAPs())
    for (const int level : FindLevelsWithOtherAmounts(record))
      m_generatedSales[price.m_iapProduct->reference][level] =
          GenerateSale(record, offerSet, price.m_iapProduct, level);
}

std::set<int> DynamicOffer::FindLevelsWithOtherAmounts(const RDDynamicOffer& record) const {
  // Level 1 is put in even without price sets, so every price has a sale to start from;
  // GetForLevel relies on it. Scales that begin at 1, 10 and 25 give three sales for each price.
  std::set<int> levels{1};
  for (auto& product : record.priceSets)
    if (const auto priceSet = m_game.m_priceSets->Get(product.priceSet))
      for (auto& range : priceSet->GetScales().GetOrderedEntries()) levels.insert(range.m_lowerBound);
  return levels;
}

void DynamicOffer::AddSaleSegments(const RDDynamicOffer& record) {
  for (auto& entry : record.saleSegments) {
    auto sale = m_game.m_sales->Get(entry.sale, entry.bonusItem);
    auto segment = m_game.m_userSegments->Get(entry.userSegment);
    // A segment that isn't found would be kept as none, which means everybody. The flag keeps
    // GetCurrentSale from selling to all what was meant for a few.
    if (!sale || (!segment && !entry.userSegment.empty())) m_isConstructionValid = false;
    if (sale) m_saleSegments.push_back({std::move(sale), std::move(segment)});
  }
}

DynamicOffer::SalePtr DynamicOffer::GenerateSale(const RDDynamicOffer& record, const std::string& offerSet,
                                                 const IAPSegment::IAPProduct& iapProduct, int fromLevel) const {
  Sale::Lines lines;
  // An offer that lists sales generates others of its fixed products only.
  if (record.saleSegments.empty())
    for (auto& product : record.priceSets) {
      const auto priceSet = m_game.m_priceSets->Get(product.priceSet);
      const auto item = priceSet ? priceSet->GetItem(*iapProduct, fromLevel) : std::nullopt;
      if (item)
        lines.push_back(std::make_shared<PurchaseItem>(m_game, item->m_itemName, item->m_quantity, product.showBadge,
                                                       product.m_percentage, product.isFreeBonus));
    }
  auto& overrides = record.fixedProductsOverride;
  // An override for this price replaces the fixed products of the offer; it isn't added to them.
  const auto own = std::ranges::find(overrides, iapProduct->reference, &RDDynamicOffer::FixedOverride::iapReference);
  for (auto& product : own == overrides.end() ? record.fixedProducts : own->fixedProducts)
    lines.push_back(std::make_shared<PurchaseItem>(m_game, product.itemName, product.quantity));
  // The set "special_offers", the offer "coins_and_gems" and a cost of 4.99 give
  // "special_offers_coins_and_gems_4.99". The level isn't part of it, so a sale is found again
  // after the player has risen.
  return std::make_shared<Sale>(
      m_game,
      Sale::Terms{.reference = fmt::format("{}_{}_{:.7g}", offerSet, record.reference, iapProduct->currencyCost),
                  .badgeTextTop = record.badgeTextTop,
                  .badgeTextBottom = record.badgeTextBottom,
                  .iapProduct = iapProduct},
      std::move(lines));
}

static DynamicOffer::SalePtr IfWhole(const DynamicOffer::SalePtr& sale) {
  return sale && sale->GivesAllItShows() ? sale : nullptr;
}

// An offer that has begun grows with the player, as the store does, or its badge would promise more than it brings.
DynamicOffer::SalePtr DynamicOffer::GetForLevel(const std::map<int, SalePtr>& sales) const {
  const int level = std::max(1, m_game.m_inventory->GetUserLevel());  // 0 while the inventory is read
  // The last entry that begins at or below the level: with 1, 10 and 25, level 12 finds 25 as the
  // next and steps back to 10. Since the level is at least 1 and that entry exists, there is
  // always one to step back to.
  return IfWhole(std::prev(sales.upper_bound(level))->second);
}

DynamicOffer::SalePtr DynamicOffer::GetCurrentSale() const {
  if (!m_isConstructionValid) return nullptr;
  auto& player = *m_game.m_userProfiler;
  // The first segment that fits decides. If its sale isn't whole, the player gets none, not the
  // next in the list.
  for (auto& [sale, segment] : m_saleSegments)
    if (!segment || segment->Evaluates(player)) return IfWhole(sale);
  const auto iapProduct = m_iapSegment ? m_iapSegment->GetCurrentIAP(player) : nullptr;
  // Throws if the price isn't among those of GetAllIAPs, from which the constructor made the
  // sales.
  return iapProduct ? GetForLevel(m_generatedSales.at(iapProduct->reference)) : nullptr;
}

DynamicOffer::SalePtr DynamicOffer::GetSaleByReference(const std::string& reference) const {
  for (auto& [sale, segment] : m_saleSegments)
    if (sale->Reference() == reference) return IfWhole(sale);
  // One look at the first sale is enough, as those of a price share their reference at all levels.
  for (auto& [price, sales] : m_generatedSales)
    if (sales.begin()->second->Reference() == reference) return GetForLevel(sales);
  return nullptr;
}

std::shared_ptr<const DynamicOffer> DynamicOffers::Get(const std::string& reference, const std::string& offerSet) {
  const auto table = Data().DynamicOffers();
  if (reference.empty() || !table) return nullptr;
  return m_cachedOffers.Get(reference, [&]() -> std::shared_ptr<const DynamicOffer> {
    const auto record = table->Get(reference);
    return record ? std::make_shared<DynamicOffer>(m_game, *record, offerSet) : nullptr;
  });
}
