// A prize that depends on a whole number, mostly a rank: one group, scaled by the factor of the bracket that holds it.
#pragma once
#include <optional>
#include <vector>

#include "refdata/rewards/RewardGroup.h"
#include "refdata/rewards/ScaleSet.h"

struct RewardScaleSetEntry {
  int m_lowerRank = 0;  // both belong to the bracket
  int m_upperRank = 0;
  RewardGroup m_rewardGroup;
};

class RewardScaleSet {
 public:
  // Without a group there is no prize at all.
  RewardScaleSet(std::optional<RewardGroup> rewardGroup, ScaleSet scaleSet, float globalScalar = 1)
      : m_scaleSet(std::move(scaleSet)), m_rewardGroup(std::move(rewardGroup)), m_globalScalar(globalScalar) {}

  void ScaleAllEntries(float scalar) { m_globalScalar *= scalar; }
  // Replaces the prize of the bracket with exactly these bounds, as it stands.
  void AddRewardGroupOverride(RewardScaleSetEntry entry) { m_rewardGroupOverrides.push_back(std::move(entry)); }

  std::optional<RewardGroup> GetForBoundsValue(int boundsValue) const;
  std::vector<RewardScaleSetEntry> GetEntriesSortedLowToHigh() const;
  std::vector<RewardScaleSetEntry> GetEntriesSortedHighToLow() const;

  RewardScaleSetEntry GetRewardScaleSetEntry(const ScaleSetEntry& bracket) const;  // the bracket with its prize
  const RewardGroup* GetOverride(const ScaleSetEntry& bracket) const;              // none: the prize is a scaled one
  static bool ShouldOverrideReward(const ScaleSetEntry& bracket, const RewardScaleSetEntry& prize) {
    return prize.m_lowerRank == bracket.m_lowerBound && prize.m_upperRank == bracket.m_upperBound;
  }

 private:
  ScaleSet m_scaleSet;
  std::optional<RewardGroup> m_rewardGroup;
  std::vector<RewardScaleSetEntry> m_rewardGroupOverrides;
  float m_globalScalar;
};
