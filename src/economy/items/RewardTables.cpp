/*
 * Looks up reward groups, scale sets and their combination in the reference data. A missing table
 * and an unknown reference end alike: in nullopt for groups and reward scale sets, in a set
 * without entries for ScaleSets.
 */
#include "economy/items/RewardTables.h"

#include "refdata/records/RewardRecords.h"

std::optional<RewardGroup> RewardGroups::Get(const std::string& reference) const {
  auto table = Data().RewardGroups();
  auto record = table ? table->Get(reference) : nullptr;
  return record ? std::optional(record->ConvertToRewardGroup()) : std::nullopt;
}

std::optional<RewardGroup> RewardGroups::GetScaled(const std::string& reference, float scalar) const {
  auto group = Get(reference);
  return group ? std::optional(group->CreateScaledClone(scalar)) : std::nullopt;
}

ScaleSet ScaleSets::Get(const std::string& reference) const {
  ScaleSet set;
  auto table = Data().ScaleSets();
  if (auto record = table ? table->Get(reference) : nullptr)
    for (auto& entry : record->scaleSetEntries) set.AddEntry({entry.lowerBound, entry.upperBound, entry.scalar});
  return set;
}

std::optional<RewardScaleSet> RewardScaleSets::Get(const std::string& reference, float setScalar) const {
  auto table = Data().RewardScaleSets();
  auto record = table ? table->Get(reference) : nullptr;
  // A record that names no scale set counts as having none, so callers get nullopt.
  if (!record || record->scaleSet.empty()) return {};
  // The two names are looked up separately; one that isn't found doesn't stop this, but goes in as
  // nullopt or as an empty set.
  return RewardScaleSet(m_rewardGroups->Get(record->rewardGroup), m_scaleSets->Get(record->scaleSet), setScalar);
}
