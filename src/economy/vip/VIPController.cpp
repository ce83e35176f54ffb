/*
 * Works out the VIP tier from the points item and an optional boost, on each call; with the
 * feature off there are no points and no tier.
 */
#include "economy/vip/VIPController.h"

#include <algorithm>

#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"
#include "refdata/Features.h"

bool VIPController::IsEnabled() const { return m_features->GetValue(VIP_FEATURE_KEY); }
int VIPController::GetVIPPoints() const {
  return IsEnabled() ? m_inventoryController->QuantityOfItem(VIP_POINTS_ITEM) : 0;
}

VIPTier VIPController::GetCurrentVIPTier(bool useVIPTierBoostEvent) const {
  if (!IsEnabled()) return nullptr;
  const int lowest = m_vipTiers->GetLowestTier(), highest = m_vipTiers->GetHighestTier();
  const int boost = useVIPTierBoostEvent ? m_getTierBoost() : 0;
  const int reached = VexoMath::Sum(boost, m_vipTiers->GetTierForVIPPoints(GetVIPPoints()));
  // With tiers 1 to 5, points for tier 4 and a boost of 3, the sum 7 is cut to 5. Without tiers
  // lowest exceeds highest, which std::clamp doesn't allow; this form then looks for a tier that
  // isn't there and returns null.
  return m_vipTiers->GetByTier(reached < lowest ? lowest : std::min(reached, highest));
}

VIPTier VIPController::GetNextVIPTier(bool useVIPTierBoostEvent) const {
  auto current = GetCurrentVIPTier(useVIPTierBoostEvent);
  // The limit keeps the addition from overflowing. A gap in the tier numbers gives null, just like
  // the top.
  return current && current->Tier < INT32_MAX ? m_vipTiers->GetByTier(current->Tier + 1) : nullptr;
}

int VIPController::GetVipPointsInRewards(const RewardGroup& rewardGroup) const {
  int points = 0;
  for (auto& reward : rewardGroup.GetRewards())
    if (reward.ItemName == VIP_POINTS_ITEM) points = VexoMath::Sum(points, reward.GetQuantity());
  return points;
}
