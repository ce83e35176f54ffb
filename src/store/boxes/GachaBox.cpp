/*
 * Draws the prizes of a box and lists what it can hold. A pull first serves the guarantees of the
 * tiers, then fills the remaining rolls by weight. Each roll settles the tier's reward group and
 * may put the alternate reward in its place. The rolls made so far are passed along, so that an
 * override of CanAwardItem can take them into account.
 */
#include "store/boxes/GachaBox.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/ListHelper.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "engine/base/Log.h"

static constexpr int kMostRolls = 100;  // a table that asks for a billion must not stop the game

bool GachaBox::CanPurchase() const {
  return m_game.m_inventory->QuantityOfItem(m_gachaBox->currencyItem) >= m_gachaBox->cost;
}

bool GachaBox::PassesUserSegmentsCheck() const {
  return std::ranges::all_of(m_gachaBox->userSegments,
                             [this](auto& segment) { return m_game.m_userSegments->Evaluate(segment); });
}

// ---------- drawing

GachaBox::Rolls GachaBox::MakeGachaPull() {
  Rolls rolls;
  // Without tiers the count must be 0, as DrawTier takes for granted that there is at least one.
  int left = m_gachaBox->prizeTiers.empty() ? 0 : std::min(m_gachaBox->numRolls, kMostRolls);
  const auto rollOn = [&](const Tier& tier) {
    // Counted even when the roll yields nothing; otherwise a box whose reward groups are all
    // missing would keep the loop below running for good.
    --left;
    if (auto roll = MakeSingleRoll(tier, rolls)) rolls.push_back(std::move(*roll));
  };
  // With 5 rolls and guarantees of 2 and 1, three rolls are fixed and two are drawn. With only 2
  // rolls the second tier's guarantee is dropped.
  for (auto& tier : m_gachaBox->prizeTiers)
    for (int i = 0; i < tier.guarantee && left > 0; ++i) rollOn(tier);
  while (left > 0) rollOn(DrawTier());
  // Until here the guaranteed prizes stand first, in the order of the tiers.
  ListHelper::Shuffle(rolls);
  return rolls;
}

// The result refers into the record, which the box keeps alive.
const GachaBox::Tier& GachaBox::DrawTier() const {
  float sum = 0;
  for (auto& tier : m_gachaBox->prizeTiers) sum += tier.weight;
  float draw = engine::TheRandom().Float(0, sum);
  for (auto& tier : m_gachaBox->prizeTiers) {
    if (draw <= tier.weight) return tier;
    draw -= tier.weight;
  }
  return m_gachaBox->prizeTiers.front();
}

std::optional<RewardGroup> GachaBox::FindGroup(const std::string& reference) const {
  return m_game.m_rewardGroups->Get(reference);
}

std::optional<GachaRollResult> GachaBox::MakeSingleRoll(const Tier& tier, const Rolls& before) const {
  const auto group = FindGroup(tier.rewardGroup), alternate = FindGroup(tier.alternateReward);
  if (!group) {
    engine::LogWarning("GachaBoxes: GachaPrizeTier with null or invalid RewardGroup reference");
    return {};
  }
  const auto canAward = [this](auto& item) { return m_game.CanAwardItem(item); };
  GachaRollResult roll;
  roll.original = roll.rewards = group->Settle(canAward).Rewards;
  // One refused item replaces the whole group. Without an alternate the drawn rewards stay, and a
  // group that settles to nothing is no duplicate, since all_of holds for an empty list.
  roll.isDuplicate = alternate && !std::ranges::all_of(roll.original, [&](auto& reward) {
                       return CanAwardItem(reward.ItemName, before);
                     });
  if (roll.isDuplicate) roll.rewards = alternate->Settle(canAward).Rewards;
  return roll;
}

std::vector<GachaMember> GachaBox::GetPossibleRewards() const {
  std::vector<GachaMember> members;
  for (auto& tier : m_gachaBox->prizeTiers)
    if (const auto group = FindGroup(tier.rewardGroup))
      for (auto& reward : group->Rewards) members.push_back({reward, reward.Weight * tier.weight});
  // Being stable, the sort leaves members of equal weight in the order of their tiers.
  std::ranges::stable_sort(members, {}, &GachaMember::weight);
  return members;
}
