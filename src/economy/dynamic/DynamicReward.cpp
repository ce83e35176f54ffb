#include "economy/dynamic/DynamicReward.h"

Reward DynamicReward::ConvertToReward() const {
  return {.ItemName = ItemReference(),
          .QuantityMin = m_Quantity,
          .QuantityMax = m_Quantity,
          .Weight = 0,
          .IsScalable = m_item->IsScalable()};
}

std::optional<DynamicReward> DynamicRewardData::GetReward(const std::shared_ptr<const ItemView>& item) {
  auto known = m_drdCache.find(item->GetReference());
  if (known == m_drdCache.end()) {
    auto table = m_dataStoreController->GetBaseStoreData().DynamicRewardData();
    auto record = table ? table->Get(item->DynamicRewardData()) : nullptr;
    if (!record) return {};
    known = m_drdCache.emplace(item->GetReference(), std::move(record)).first;
  }
  DynamicReward reward{.m_item = item, .m_dynamicRewardData = known->second};
  for (auto& qualifier : known->second->itemQualifiers)
    reward.m_satisfiedQualifiers += m_itemProfiler->Evaluates(qualifier, *item);
  return reward;
}
