/*
 * Puts sets together from their records and derives level, progress and open prizes from the
 * daubers in them. The sets are built anew for each query, while the last claimed level lives as a
 * trait on the inventory item that bears the set's reference. Claims therefore outlast the set
 * object through which they were made.
 */
#include "economy/daubers/DauberSets.h"

#include <algorithm>

#include "economy/daubers/Daubers.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"

DauberSet::DauberSet(std::shared_ptr<const RDDauberSet> record, Daubers& daubers, const RewardGroups& rewardGroups,
                     Inventory::InventoryController& inventory)
    : m_inventory(&inventory), m_dauberSet(std::move(record)) {
  // References that lead to no dauber are left out, so level and progress go by the daubers that
  // were found.
  for (auto& reference : m_dauberSet->daubers)
    if (auto dauber = daubers.Get(reference)) m_daubers.push_back(std::move(dauber));
  // A missing reward group still takes its place in the list, because the position stands for the
  // level.
  for (auto& reference : m_dauberSet->LevelRewards) m_LevelRewards.push_back(rewardGroups.Get(reference));
}

int DauberSet::GetLevel() const {
  int lowest = 9999;
  for (auto& dauber : m_daubers) lowest = std::min(lowest, dauber->GetLevel());
  return lowest;
}

int DauberSet::GetMaxLevel() const {
  int lowest = 9999;
  for (auto& dauber : m_daubers) lowest = std::min(lowest, dauber->GetMaxLevel());
  return lowest;
}

float DauberSet::GetProgress() const {
  if (m_daubers.empty()) return 0;
  const int level = GetLevel();
  float sum = 0;
  // Every dauber is measured from the set's level, and one that is far ahead adds no more than 1.
  // Shares of 1 and 0.5 make 0.75.
  for (auto& dauber : m_daubers) sum += dauber->LevelProgress(level);
  return sum / float(m_daubers.size());
}

std::shared_ptr<const Dauber> DauberSet::RarestDauberInSet() const {
  auto rarest =
      std::max_element(m_daubers.begin(), m_daubers.end(), [](auto& a, auto& b) { return a->rarity() < b->rarity(); });
  return rarest == m_daubers.end() ? nullptr : *rarest;
}

// At level 0 this already shows the prize of level 1.
std::optional<RewardGroup> DauberSet::GetCurrentLevelRewards() const { return GetLevelPrize(std::max(GetLevel(), 1)); }

// Who owns nothing of a set gets nothing for it, so a set without daubers has no prizes, whatever its level.
std::optional<RewardGroup> DauberSet::GetLevelPrize(int level) const {
  if (m_daubers.empty() || level < 1 || std::size_t(level) > m_LevelRewards.size()) return {};
  return m_LevelRewards[std::size_t(level) - 1];
}

bool DauberSet::IsSetPrizeAvailable() const {
  // Levels beyond the last prize don't count: at level 5 with 3 prizes, of which the third is
  // claimed, nothing is open.
  return !m_daubers.empty() && GetLastClaimedLevel() < std::min(GetLevel(), GetPrizeCount());
}

std::shared_ptr<Item> DauberSet::Claims() const { return m_inventory->GetItem(GetReference()); }

int DauberSet::GetLastClaimedLevel() const {
  auto claims = Claims();
  return claims ? claims->GetTraitInt(SetLevelKey) : 0;
}

bool DauberSet::ClaimSetLevelPrize(int setLevel) {
  auto claims = Claims();
  // Only the highest claimed level is kept, so prizes have to be claimed in rising order: once 3
  // is noted, 2 gives false. Without the item there is nowhere to note it, which gives false as
  // well.
  if (!claims || claims->GetTraitInt(SetLevelKey) >= setLevel) return false;
  claims->SetItemTrait(SetLevelKey, setLevel);
  return true;
}

std::optional<DauberSet> DauberSets::Get(const std::string& reference) const {
  auto record = Data().DauberSets_2_1->Get(reference);
  return record ? std::optional(DauberSet(std::move(record), *m_daubers, *m_rewardGroups, *m_inventory)) : std::nullopt;
}

std::vector<DauberSet> DauberSets::GetAllDauberSets() const {
  std::vector<DauberSet> sets;
  for (auto& record : Data().DauberSets_2_1->GetDocuments())
    sets.emplace_back(record, *m_daubers, *m_rewardGroups, *m_inventory);
  return sets;
}

bool DauberSets::IsSetPrizeAvailable() const {
  for (auto& set : GetAllDauberSets())
    if (set.IsSetPrizeAvailable()) return true;
  return false;
}
