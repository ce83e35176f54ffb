#include "screens/daubers/DauberCollectRewardView.h"

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/items/ItemController.h"
#include "screens/daubers/SetPrizePopup.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberSetRewardItemView, m_RewardImage, m_RewardAmountText)
COMPONENT_FIELDS(DauberCollectRewardView, m_DauberSetRewardItemViewTemplate, m_DauberSetRewardsContainer)

void DauberSetRewardItemView::Setup(const Reward& reward) {
  ShowReward(m_RewardImage, *m_RewardAmountText, reward.ItemName, reward.GetQuantity());
}

void ShowPrizes(const std::optional<RewardGroup>& prizes, const engine::Template& itemTemplate,
                engine::Object& container) {
  for (auto* item : container.GetAllInChildren<DauberSetRewardItemView>()) item->GetObject().Destroy();
  if (!prizes) return;
  for (auto& reward : prizes->GetRewards())
    engine::Object::Copy(*itemTemplate, &container)->Get<DauberSetRewardItemView>()->Setup(reward);
}

void DauberCollectRewardView::Setup(const DauberSet& dauberSet, std::function<void()> onInventoryChanged) {
  m_dauberSet = dauberSet;
  m_onInventoryChanged = std::move(onInventoryChanged);
  engine::OrderedMap<std::string, int> sums;
  for (int level = dauberSet.GetLastClaimedLevel() + 1; level <= GetLastLevel(); ++level)
    if (const auto prize = dauberSet.GetLevelPrize(level))
      for (auto& reward : prize->GetRewards()) VexoMath::AddTo(sums, reward.ItemName, reward.GetQuantity());
  RewardGroup all;
  for (auto& [item, quantity] : sums) all.AddReward(item, quantity);
  ShowPrizes(all, m_DauberSetRewardItemViewTemplate, *m_DauberSetRewardsContainer);
}

int DauberCollectRewardView::GetLastLevel() const {
  return std::min(m_dauberSet->GetLevel(), m_dauberSet->GetPrizeCount());
}

void DauberCollectRewardView::OnCollectRewardsClicked() {
  std::vector<FinalizedReward> paid;
  for (int level = m_dauberSet->GetLastClaimedLevel() + 1; level <= GetLastLevel(); ++level) {
    if (!m_dauberSet->ClaimSetLevelPrize(level)) break;  // what can't be noted would be paid again and again
    const auto prize = m_dauberSet->GetLevelPrize(level);
    if (!prize) continue;
    const std::string source = "dauber_level_" + std::to_string(level);
    std::ranges::move(CasualGame::Get()->Transaction(*prize, "dauber_set_level", source), std::back_inserter(paid));
  }
  auto onRead = engine::Bind(this, [this] {
    Show(false);
    m_onInventoryChanged();
  });
  if (paid.empty()) return onRead();
  SetPrizePopup::Show(*GetObject().GetInParents<CasualViewController>(), *m_dauberSet, GetLastLevel(),
                      GetGrantedItems(paid), onRead);
}
