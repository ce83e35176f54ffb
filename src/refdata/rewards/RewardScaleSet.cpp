#include "refdata/rewards/RewardScaleSet.h"

#include <algorithm>

RewardGroup RewardScaleSet::PrizeOf(const ScaleSetEntry& bracket) const {
  for (auto& entry : m_rewardGroupOverrides)
    if (entry.m_lowerRank == bracket.m_lowerBound && entry.m_upperRank == bracket.m_upperBound)
      return entry.m_rewardGroup;
  return m_rewardGroup->CreateScaledClone(bracket.m_scalar * m_globalScalar);
}

std::optional<RewardGroup> RewardScaleSet::GetForBoundsValue(int boundsValue) const {
  auto* bracket = m_scaleSet.GetEntryForBoundsValue(boundsValue);
  if (!m_rewardGroup || !bracket) return {};
  return PrizeOf(*bracket);
}

std::vector<RewardScaleSetEntry> RewardScaleSet::GetEntriesSortedLowToHigh() const {
  std::vector<RewardScaleSetEntry> entries;
  if (!m_rewardGroup) return entries;
  for (auto& bracket : m_scaleSet.GetOrderedEntries())
    entries.push_back({bracket.m_lowerBound, bracket.m_upperBound, PrizeOf(bracket)});
  return entries;
}

std::vector<RewardScaleSetEntry> RewardScaleSet::GetEntriesSortedHighToLow() const {
  auto entries = GetEntriesSortedLowToHigh();
  std::reverse(entries.begin(), entries.end());
  return entries;
}
