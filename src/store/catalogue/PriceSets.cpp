#include "store/catalogue/PriceSets.h"

#include <algorithm>

std::optional<PriceSet::PriceSetItem> PriceSet::GetItem(const RDIAPProduct& iapProduct) const {
  auto& prices = m_priceSet->priceMap;
  const auto found = std::ranges::find(prices, iapProduct.reference, &RDPriceSet::PriceSetData::iapReference);
  if (found == prices.end() || found->quantity <= 0) return {};
  return PriceSetItem{m_priceSet->itemName, found->quantity};
}

std::optional<PriceSet> PriceSets::Get(const std::string& reference) const {
  const auto table = Data().PriceSets();
  auto record = table ? table->Get(reference) : nullptr;
  return record ? std::optional(PriceSet(std::move(record))) : std::nullopt;
}
