// The prizes of a collection event in their order, and how far so many points have come:
//
//   const auto path = event->GetPath();
//   path.GetTier(event->GetMergedPoints())   // the number of the prize that comes next
//
// A tier is one prize, and a mountain some of them. Both are counted from 0.
#pragma once
#include <algorithm>
#include <vector>

class CollectionPath {
 public:
  // The costs, from the start of the path, never go down.
  CollectionPath(std::vector<int> tierCosts, int tiersPerMountain);

  int GetTotalNumberOfTiers() const { return int(m_tierCosts.size()); }
  int GetTierCost(int tier) const;   // all points up to this prize; the highest number without such a tier
  int GetTierStart(int tier) const;  // the cost of the tier before, 0 for the first one
  int TotalPointsRequired() const { return m_tierCosts.empty() ? 0 : m_tierCosts.back(); }
  bool IsComplete(int points) const { return points >= TotalPointsRequired(); }
  int GetTier(int points) const;                  // the first one that they don't suffice for, or the last one
  float GetPercentageIntoTier(int points) const;  // 0 to 1
  // What is to be paid when points are added. Prizes that cost nothing come with the first point.
  std::vector<int> GetTiersReached(int pointsBefore, int pointsAfter) const;

  int GetTiersPerMountain() const { return m_tiersPerMountain; }
  int GetNumberOfMountains() const { return std::max(1, GetTotalNumberOfTiers() / m_tiersPerMountain); }
  int GetMountainNumberForTier(int tier) const { return tier / m_tiersPerMountain; }
  int GetTierNumberInMountain(int tier) const { return tier % m_tiersPerMountain; }
  int GetCurrentMountain(int points) const { return GetMountainNumberForTier(GetTier(points)); }
  std::vector<int> GetTierSet(int mountain) const;
  int GetFinalTierInMountain(int mountain) const;     // -1 without such a mountain
  float GetPercentageIntoMountain(int points) const;  // 0 to 1, and 1 only when all prizes are reached

 private:
  const std::vector<int> m_tierCosts;
  const int m_tiersPerMountain;
};
