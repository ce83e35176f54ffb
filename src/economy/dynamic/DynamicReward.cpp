#include "economy/dynamic/DynamicReward.h"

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
  for (auto& qualifier : record->itemQualifiers)
    reward.m_satisfiedQualifiers += m_itemProfiler->Evaluates(qualifier, *item);
  return reward;
}
