/*
 * Builds a sale from its table record on the first request and answers later ones for the same
 * reference from m_cachedSales, turning the names in the record into products and purchase items.
 */
#include "store/offers/Sales_Legacy2019.h"

#include "core/CasualGame.h"
#include "store/catalogue/IAPProducts.h"

std::shared_ptr<const Sale> Sales_Legacy2019::Get(const std::string& reference, const std::string& bonusItem) {
  const auto table = Data().Sales();
  if (reference.empty() || !table) return nullptr;
  return m_cachedSales.Get(reference, [&]() -> std::shared_ptr<const Sale> {
    const auto record = table->Get(reference);
    if (!record) return nullptr;
    auto iapProduct = m_game.m_IAPProducts->Get(record->iapProduct);
    // An empty product name is allowed and leaves the product null; a name that isn't found voids
    // the sale.
    if (!iapProduct && !record->iapProduct.empty()) return nullptr;
    Sale::Lines lines;
    // An unknown bonus is merely left out, whereas an unknown line of the record, below, voids the
    // whole sale.
    if (auto bonus = m_game.m_purchaseItems->Get(bonusItem)) lines.push_back(std::move(bonus));
    for (auto& name : record->purchaseItems) {
      lines.push_back(m_game.m_purchaseItems->Get(name));
      if (!lines.back()) return nullptr;
    }
    return std::make_shared<Sale>(m_game,
                                  Sale::Terms{.reference = reference,
                                              .badgeTextTop = record->badgeTextTop,
                                              .badgeTextBottom = record->badgeTextBottom,
                                              .iapProduct = std::move(iapProduct),
                                              .virtualCurrency = record->virtualCurrency,
                                              .virtualCost = record->virtualCost},
                                  std::move(lines));
  });
}
