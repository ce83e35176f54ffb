/*
 * Turns an item and its record of worth into a reward: how many pieces a sum of money buys, and
 * the fixed quantity that is given in the end.
 */
#include "economy/dynamic/DynamicReward.h"

#include "engine/base/Numbers.h"

// Whole steps only: 1.2 of money at a value of 0.01 buys 120 pieces, which with a step of 50
// become 100. A step below 1 counts as 1.
int DynamicReward::GetQuantityFor(float money) const {
  if (!m_item->IsScalable()) return 1;
  const int step = std::max(m_dynamicRewardData->quantityStep, 1);
  if (step == 1) return engine::TruncateToInt(money / Value());
  constexpr float kRounding = 0.01f;  // 100,000 coins for 2.5 aren't 99,000
  return engine::TruncateToInt(money / Value() / float(step) + kRounding) * step;
}

Reward DynamicReward::ConvertToReward() const {
  return {.ItemName = ItemReference(),
          .QuantityMin = m_Quantity,
          .QuantityMax = m_Quantity,
          .Weight = 0,
          .IsScalable = m_item->IsScalable()};
}

std::optional<DynamicReward> DynamicRewardData::GetReward(const std::shared_ptr<const ItemView>& item) {
  auto record = m_drdCache.Get(item->GetReference(), [&] {
    auto table = Data().DynamicRewardData();
    return table ? table->Get(item->DynamicRewardData()) : nullptr;
  });
  if (!record) return {};
  DynamicReward reward{.m_item = item, .m_dynamicRewardData = record};
  // Counted anew at each call, unlike the record, because the answers change with the player.
  for (auto& qualifier : record->itemQualifiers)
    reward.m_satisfiedQualifiers += m_itemProfiler->Evaluates(qualifier, *item);
  return reward;
}
