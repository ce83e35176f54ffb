/*
 * Works out what a grant of an item becomes, and which reference, picture and runtime item a view
 * shows. GetFinalRewards asks the runtime item and ties the result to the view; the sums over such
 * results are formed here too.
 */
#include "economy/items/ItemView.h"

#include "core/VexoMath.h"

int FinalizedReward::GetDuplicateSourceItemQty() const {
  if (!sourceItem || !finalRewards.contains(RewardSource::Duplicate)) return 0;
  // Starts from the whole grant and takes off what was kept: of 5 granted, with 2 of the source
  // item under Generic, 3 were turned.
  std::int64_t turned = originalQuantity;
  if (auto* kept = finalRewards.Find(RewardSource::Generic))
    for (auto& reward : kept->GetRewards())
      if (reward.ItemName == sourceItem->GetReference()) turned -= reward.GetQuantity();
  return VexoMath::ToInt(turned);
}

engine::OrderedMap<std::string, int> GetGrantedItems(const std::vector<FinalizedReward>& rewards) {
  engine::OrderedMap<std::string, int> items;
  for (auto& finalized : rewards)
    for (auto& [source, group] : finalized.finalRewards)
      for (auto& reward : group.Rewards) VexoMath::AddTo(items, reward.ItemName, reward.GetQuantity());
  return items;
}

const std::string& ItemView::GetReference() const {
  return m_generatedReference.empty() ? m_itemData->reference : m_generatedReference;
}

const std::string& ItemView::GetProductImage() const {
  return m_itemData->productImage.empty() ? SmallImage() : m_itemData->productImage;
}

std::shared_ptr<const RuntimeItem> ItemView::GetRuntimeItem() const {
  auto item = m_runtimeItemCntrl ? m_runtimeItemCntrl->GetRuntimeItem(GetReference()) : nullptr;
  // Without a controller, or when it has no such item, a plain RuntimeItem stands in, so callers
  // needn't check for null.
  return item ? item : std::make_shared<RuntimeItem>(GetReference());
}

FinalizedReward ItemView::GetFinalRewards(int quantity) const {
  // shared_from_this needs a view that a shared_ptr already owns, else it throws
  // std::bad_weak_ptr; the reward then keeps the view alive.
  return {shared_from_this(), quantity, GetRuntimeItem()->GetFinalRewards(quantity)};
}
