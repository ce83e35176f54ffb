/*
 * Builds a sale anew on each call by joining its record with the price, segments and products it
 * names; a missing product is merely left out.
 */
#include "store/sales/SaleItems.h"

#include "core/CasualGame.h"
#include "refdata/Features.h"

std::optional<LMSaleItem> SaleItems::Get(const std::string& reference) const {
  if (!m_game.m_features->GetValue("new_lto_system_2017")) return {};
  auto record = Data().SaleItems_2_1->Get(reference);
  if (!record || !record->IsValid()) return {};
  auto iapProduct = Data().IAPProducts_2_1->Get(record->iapProduct);
  if (!iapProduct) return {};
  LMSaleItem::Segments segments;
  for (auto& name : *record->userSegmentReferences) {
    auto segment = m_game.m_userSegments->Get(name);
    if (!segment) return {};
    segments.push_back(std::move(segment));
  }
  // Copied before the call, since its arguments may be evaluated in any order and the record is
  // moved away there.
  const std::vector<std::string> products(record->productReferences.begin(), record->productReferences.end());
  return LMSaleItem(m_game, std::move(record), std::move(iapProduct), m_products->Get(products), std::move(segments),
                    m_payments);
}
