/*
 * Reads the tier records afresh from the table for each question, and treats a missing table like
 * one without tiers.
 */
#include "economy/vip/VIPTiers.h"

#include <algorithm>
#include <limits>

std::vector<VIPTier> VIPTiers::Tiers() const {
  auto table = Data().VIPTiers();
  return table ? table->GetDocuments() : std::vector<VIPTier>();
}

VIPTier VIPTiers::Get(const std::string& reference) const {
  auto table = Data().VIPTiers();
  return table ? table->Get(reference) : nullptr;
}

VIPTier VIPTiers::GetByTier(int tier) const {
  // If two records share a number, the first in table order wins.
  for (auto& record : Tiers())
    if (record->Tier == tier) return record;
  return nullptr;
}

std::vector<VIPTier> VIPTiers::GetAllVIPTiers() const {
  auto tiers = Tiers();
  std::ranges::stable_sort(tiers, {}, &RDVIPTier::Tier);
  return tiers;
}

int VIPTiers::GetLowestTier() const {
  int lowest = std::numeric_limits<int>::max();
  for (auto& record : Tiers()) lowest = std::min(lowest, record->Tier);
  return lowest;
}

int VIPTiers::GetHighestTier() const {
  int highest = 0;
  for (auto& record : Tiers()) highest = std::max(highest, record->Tier);
  return highest;
}

int VIPTiers::GetTierForVIPPoints(int vipPoints) const {
  // The order of the records doesn't matter, as the highest affordable number is kept. With tiers
  // 1, 2 and 3 at 0, 100 and 500 points, 250 points give 2.
  int reached = 0;
  for (auto& record : Tiers())
    if (record->RequiredVIPPoints <= vipPoints) reached = std::max(reached, record->Tier);
  return reached;
}
