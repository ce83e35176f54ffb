/*
 * Does the arithmetic on a rising list of total costs, which stays as it was constructed, and
 * finds the place of a number of points by binary search.
 */
#include "events/collections/CollectionPath.h"

#include <algorithm>
#include <limits>

// The costs are declared before the mountain size and so are initialised first, which the count of
// tiers here relies on. Without a positive size all tiers form one mountain, and the minimum of 1
// prevents a division by zero.
CollectionPath::CollectionPath(std::vector<int> tierCosts, int tiersPerMountain)
    : m_tierCosts(std::move(tierCosts)),
      m_tiersPerMountain(tiersPerMountain > 0 ? tiersPerMountain : std::max(GetTotalNumberOfTiers(), 1)) {}

int CollectionPath::GetTierCost(int tier) const {
  return tier >= 0 && tier < GetTotalNumberOfTiers() ? m_tierCosts[tier] : std::numeric_limits<int>::max();
}

int CollectionPath::GetTierStart(int tier) const { return tier > 0 ? GetTierCost(tier - 1) : 0; }

// Costs of 10, 25, 25 and 60 put 25 points at tier 3; 60 points would be past the end and stay
// there, too.
int CollectionPath::GetTier(int points) const {
  const auto next = std::ranges::upper_bound(m_tierCosts, points);
  return std::max(0, std::min(int(next - m_tierCosts.begin()), GetTotalNumberOfTiers() - 1));
}

float CollectionPath::GetPercentageIntoTier(int points) const {
  if (IsComplete(points)) return 1;
  const int tier = GetTier(points);  // costs more than there are points, and so more than the one before
  const double start = GetTierStart(tier);
  return float(std::max(0.0, points - start) / (GetTierCost(tier) - start));
}

// With costs of 10, 25, 25 and 60, going from 10 to 25 points answers tiers 1 and 2, as tier 0 was
// reached before.
std::vector<int> CollectionPath::GetTiersReached(int pointsBefore, int pointsAfter) const {
  auto count = [&](int points) {
    return points > 0 ? std::ranges::upper_bound(m_tierCosts, points) : m_tierCosts.begin();
  };
  std::vector<int> tiers;
  for (auto cost = count(pointsBefore); cost < count(pointsAfter); ++cost)
    tiers.push_back(int(cost - m_tierCosts.begin()));
  return tiers;
}

std::vector<int> CollectionPath::GetTierSet(int mountain) const {
  std::vector<int> tiers;
  for (int tier = 0; tier < GetTotalNumberOfTiers(); ++tier)
    if (GetMountainNumberForTier(tier) == mountain) tiers.push_back(tier);
  return tiers;
}

int CollectionPath::GetFinalTierInMountain(int mountain) const {
  const auto tiers = GetTierSet(mountain);
  return tiers.empty() ? -1 : tiers.back();
}

// With 3 tiers to a mountain, half way into tier 4 is (1 + 0.5) / 3, or 0.5.
float CollectionPath::GetPercentageIntoMountain(int points) const {
  if (IsComplete(points)) return 1;
  const float tiers = float(GetTierNumberInMountain(GetTier(points))) + GetPercentageIntoTier(points);
  return tiers / float(m_tiersPerMountain);
}
