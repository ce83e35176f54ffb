/*
 * Gives an offer its prize: the one already promised to it, or a new one drawn from all items that
 * can be awarded. For a new one, the candidates are sorted by desirability, drawn one by one
 * against a budget of money, scaled by the player's level and then stored under the offer's key
 * and end. The promises live in an inventory item that both classes reach through Promises. The
 * sorted order matters to the whole draw, which reads it as tiers.
 */
#include "economy/dynamic/DynamicRewardGroups.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Numbers.h"
#include "refdata/GameSettings.h"

static std::shared_ptr<DynamicRewardRecordHolder> Promises(CasualGame& game) {
  return game.m_inventory->GetItem<DynamicRewardRecordHolder>(DynamicRewardGroups::DYNAMIC_REWARD_RECORD_ITEM);
}

std::shared_ptr<const DynamicRewardGroup> DynamicRewardGroups::Get(const std::string& reference) {
  return m_dynamicRewardGroupCache.Get(reference, [&]() -> std::shared_ptr<DynamicRewardGroup> {
    auto table = Data().DynamicRewardGroups();
    auto record = table ? table->Get(reference) : nullptr;
    // A group is made only once the inventory can hand out the item with the promises.
    if (!record || !Promises(m_game)) return nullptr;
    return std::make_shared<DynamicRewardGroup>(m_game, std::move(record));
  });
}

void DynamicRewardGroups::ClearRecord(const std::string& key, int expiry) {
  if (auto promises = Promises(m_game)) promises->ClearRecord(key, expiry, m_game.GetTime());
}

std::optional<RewardGroup> DynamicRewardGroup::GetRewardGroup(const std::string& key, int expiry) const {
  // One reading of the clock serves all steps, so an offer can't end between the check and the
  // reservation. An offer that ends exactly now still counts.
  const int now = m_game.GetTime();
  auto promises = Promises(m_game);
  if (key.empty() || expiry < now || !promises) return {};

  RewardGroup group;
  if (auto promised = promises->GetRewards(key, expiry, now); promised && !promised->empty()) {
    // The stored quantities already include the scaling by level, so they are given as they are,
    // even if the player has risen since.
    for (auto& [item, quantity] : *promised)
      group.AddReward({.ItemName = item,
                       .QuantityMin = quantity,
                       .QuantityMax = quantity,
                       .Weight = 0,
                       .IsScalable = m_game.m_items->Get(item)->IsScalable()});
    return group;
  }

  ItemQuantities quantities;
  for (auto& reward : DrawRewards(GetDynamicRewards(promises->GetReservedItems(now)))) {
    group.AddReward(reward.ConvertToReward());
    quantities[reward.ItemReference()] = reward.m_Quantity;
  }
  // This also refuses an empty draw. A prize that couldn't be stored must not be shown, because
  // the next call would draw another for the same offer.
  if (!promises->ReserveRewards(quantities, key, expiry, now)) return {};
  LogNewDynamicRewardGroup(quantities, key, expiry);
  return group;
}

// ---------- the draw

DynamicRewardGroup::Rewards DynamicRewardGroup::GetDynamicRewards(const std::set<std::string>& reserved) const {
  Rewards rewards;
  for (auto& item : m_game.m_items->GetAll()) {
    if (!m_game.CanAwardItem(item->GetReference())) continue;
    auto reward = m_game.m_dynamicRewardData->GetReward(item);
    // What costs nothing would fit into any prize without end.
    if (!reward || !(reward->Value() > 0) || (reward->IsReservable() && reserved.contains(item->GetReference())))
      continue;
    rewards.push_back(std::move(*reward));
  }
  // DrawByWeight finds its tiers by walking down this order, so it must be descending. Equal
  // rewards stay in the order of the items.
  std::ranges::stable_sort(rewards, std::greater(), &DynamicReward::Desirability);
  return rewards;
}

std::vector<DynamicReward> DynamicRewardGroup::DrawRewards(const Rewards& rewards) const {
  auto& preferredTypes = m_dynamicRewardGroupData->preferredItemTypes;
  // Both hold pointers into `rewards`, which must not change during the draw. What is returned are
  // copies, so the caller may let `rewards` go.
  Choice available, preferred;
  for (auto& reward : rewards) {
    available.push_back(&reward);
    if (std::ranges::count(preferredTypes, reward.m_item->Depot())) preferred.push_back(&reward);
  }

  std::vector<DynamicReward> drawn;
  float budget = m_dynamicRewardGroupData->totalValue;
  while (int(drawn.size()) < m_dynamicRewardGroupData->numItems && budget > 0) {
    auto* pick = DrawReward(preferred, budget);
    // Preferred types come first; the full choice serves only when none of them fits the budget.
    if (!pick) pick = DrawReward(available, budget);
    if (!pick) break;
    // Taken out of both lists, so that no item is drawn twice for one prize.
    std::erase(preferred, pick);
    std::erase(available, pick);
    drawn.push_back(*pick);
    // Each pick takes as much of the budget as its steps allow. With a budget of 10, a value of
    // 0.5 and a step of 8, 20 pieces would fit; two steps give 16, and 2 of the budget remain for
    // the next pick.
    const int quantity = pick->GetQuantityFor(budget);
    budget -= pick->Value() * float(quantity);
    // Scaled after the budget is charged, so the level changes how much the player gets but not
    // what else fits. With a scalar of 1.5, those 16 pieces become 24.
    const auto byLevel = m_game.m_scaleSets->Get(pick->m_dynamicRewardData->scaleSetReference);
    drawn.back().m_Quantity =
        engine::TruncateToInt(float(quantity) * byLevel.GetScalarForBoundsValue(m_game.m_inventory->GetUserLevel(), 1));
  }
  return drawn;
}

const DynamicReward* DynamicRewardGroup::DrawReward(const Choice& available, float maxCost) const {
  const auto type = m_dynamicRewardGroupData->randomizationType;
  if (available.empty()) return nullptr;
  if (type != RandomizationType::Any) {
    // A generous draw keeps to what the player qualifies for, a greedy one to the rest.
    const bool isGenerous = type == RandomizationType::Generous;
    const float probability = m_game.m_gameSettings->GetFloat(
        isGenerous ? "generous_dynamic_reward_probability" : "greedy_dynamic_reward_probability", 0);
    if (engine::TheRandom().Float(0, 1) < probability) {
      Choice narrowed = available;
      std::erase_if(narrowed, [&](auto* reward) { return reward->IsQualified() != isGenerous; });
      // Narrowing keeps the order, so the tiers still hold. If nothing in the narrowed choice can
      // be had for the money, the full one below is used.
      if (auto* pick = DrawByWeight(narrowed, maxCost)) return pick;
    }
  }
  return DrawByWeight(available, maxCost);
}

// Rewards of equal desirability form a tier, and a lower tier gets its turn only when the ones
// above hold nothing affordable with a weight. Within a tier chance goes by weight: with weights 1
// and 3 the sum is 4, and a random 0.5 gives a draw of 2. The running sum is 1 after the first and
// 4 after the second, so the second is taken.
const DynamicReward* DynamicRewardGroup::DrawByWeight(const Choice& available, float maxCost) {
  for (auto tier = available.begin(); tier != available.end();) {
    const auto end = std::find_if(tier, available.end(),
                                  [&](auto* reward) { return reward->Desirability() < (*tier)->Desirability(); });
    float sum = 0, running = 0;
    for (auto reward = tier; reward != end; ++reward)
      if ((*reward)->LeastValue() <= maxCost) sum += (*reward)->DropWeight();
    if (sum > 0) {
      const float draw = sum * engine::TheRandom().Float(0, 1);
      for (auto reward = tier; reward != end; ++reward)
        if ((*reward)->LeastValue() <= maxCost && draw <= (running += (*reward)->DropWeight())) return *reward;
    }
    tier = end;
  }
  return nullptr;
}

void DynamicRewardGroup::LogNewDynamicRewardGroup(const ItemQuantities& rewards, const std::string& key,
                                                  int expiry) const {
  engine::JsonValue data = {
      {"dynamic_reward_group_reference", m_dynamicRewardGroupData->reference},
      {"target_total_value", m_dynamicRewardGroupData->totalValue},
      {"target_num_items", m_dynamicRewardGroupData->numItems},
      {"randomization_type", engine::EnumName(m_dynamicRewardGroupData->randomizationType)},
      {"record_key", key},
      {"record_expiry", expiry},
  };
  auto reward = rewards.begin();
  engine::JsonValue amounts;
  // The event has five fixed places, filled in the order of the draw. Places without a reward get
  // an empty name and 0.
  for (int i = 1; i <= 5; ++i) {
    const bool isThere = reward != rewards.end();
    data["item_" + std::to_string(i)] = isThere ? reward->first : "";
    amounts["amount_" + std::to_string(i)] = isThere ? reward->second : 0;
    if (isThere) ++reward;
  }
  data.update(amounts);
  m_game.LogEvent("dynamic_reward_group", "new_reward_group", std::move(data));
}
