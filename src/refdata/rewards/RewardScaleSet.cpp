#include "refdata/rewards/RewardScaleSet.h"

#include <algorithm>

const RewardGroup* RewardScaleSet::GetOverride(const ScaleSetEntry& bracket) const {
  for (auto& entry : m_rewardGroupOverrides)
    if (ShouldOverrideReward(bracket, entry)) return &entry.m_rewardGroup;
  return nullptr;
}

RewardScaleSetEntry RewardScaleSet::GetRewardScaleSetEntry(const ScaleSetEntry& bracket) const {
  RewardScaleSetEntry entry{bracket.m_lowerBound, bracket.m_upperBound, {}};
  if (auto* prize = GetOverride(bracket)) {
    entry.m_rewardGroup = *prize;
  } else if (m_rewardGroup) {
    entry.m_rewardGroup = m_rewardGroup->CreateScaledClone(bracket.m_scalar * m_globalScalar);
  }
  return entry;
}

std::optional<RewardGroup> RewardScaleSet::GetForBoundsValue(int boundsValue) const {
  auto* bracket = m_scaleSet.GetEntryForBoundsValue(boundsValue);
  if (!m_rewardGroup || !bracket) return {};
  return GetRewardScaleSetEntry(*bracket).m_rewardGroup;
}

std::vector<RewardScaleSetEntry> RewardScaleSet::GetEntriesSortedLowToHigh() const {
  std::vector<RewardScaleSetEntry> entries;
  if (!m_rewardGroup) return entries;
  for (auto& bracket : m_scaleSet.GetOrderedEntries()) entries.push_back(GetRewardScaleSetEntry(bracket));
  return entries;
}

std::vector<RewardScaleSetEntry> RewardScaleSet::GetEntriesSortedHighToLow() const {
  auto entries = GetEntriesSortedLowToHigh();
  std::reverse(entries.begin(), entries.end());
  return entries;
}
