/*
 * Finds the quantity that a price buys and scales it by the player's level, with the scale set
 * that the record names.
 */
#include "store/catalogue/PriceSets.h"

#include <algorithm>

#include "engine/base/Numbers.h"

std::optional<PriceSet::PriceSetItem> PriceSet::GetItem(const RDIAPProduct& iapProduct, int level) const {
  auto& prices = m_priceSet->priceMap;
  const auto found = std::ranges::find(prices, iapProduct.reference, &RDPriceSet::PriceSetData::iapReference);
  // A quantity of zero or less counts like a price that isn't in the map.
  if (found == prices.end() || found->quantity <= 0) return {};
  // The fraction is cut off, not rounded: 15 at a scale of 1.5 gives 22.
  return PriceSetItem{m_priceSet->itemName,
                      engine::TruncateToInt(float(found->quantity) * m_byLevel.GetScalarForBoundsValue(level, 1))};
}

std::optional<PriceSet> PriceSets::Get(const std::string& reference) const {
  const auto table = Data().PriceSets();
  auto record = table ? table->Get(reference) : nullptr;
  return record ? std::optional(PriceSet(record, m_scaleSets->Get(record->scaleSetReference))) : std::nullopt;
}
