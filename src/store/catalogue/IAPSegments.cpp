/*
 * Resolves a list of prices into pairs of product and player segment, once, when the object is
 * made. Choosing a price then walks these pairs in the order of the record.
 */
#include "store/catalogue/IAPSegments.h"

#include <algorithm>

IAPSegment::IAPSegment(const RDIAPSegment& record, UserSegments& userSegments, const IAPProducts& iapProducts) {
  for (auto& entry : record.segments) {
    SegmentData pair{iapProducts.Get(entry.iapProduct), userSegments.Get(entry.userSegment)};
    // Incomplete pairs stop here, so that the code below can use both pointers unchecked.
    if (!pair.m_iapProduct || !pair.m_userSegment) continue;
    // The first entry of a price wins: of costs 5, 10 and 5 the third is dropped, together with
    // its segment.
    const bool isKnown = std::ranges::any_of(m_segmentPairs, [&](auto& other) {
      return other.m_iapProduct->currencyCost == pair.m_iapProduct->currencyCost;
    });
    if (!isKnown) m_segmentPairs.push_back(std::move(pair));
  }
}

IAPSegment::IAPProduct IAPSegment::GetCurrentIAP(UserProfiler& player) const {
  for (auto& pair : m_segmentPairs)
    if (pair.m_userSegment->Evaluates(player)) return pair.m_iapProduct;
  return nullptr;
}

std::optional<IAPSegment> IAPSegments::Get(const std::string& reference) const {
  const auto table = Data().IAPSegments();
  const auto record = table ? table->Get(reference) : nullptr;
  return record ? std::optional(IAPSegment(*record, *m_userSegments, *m_iapProducts)) : std::nullopt;
}
