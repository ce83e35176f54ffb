#include "screens/daubers/DauberCollectRewardView.h"

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "ui/popups/RewardPopup.h"
#include "ui/texts/TextHelper.h"
#include "ui/views/CasualViewController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(DauberSetRewardItemView, m_RewardImage, m_RewardAmountText)
COMPONENT_FIELDS(DauberCollectRewardView, m_DauberSetRewardItemViewTemplate, m_DauberSetRewardsContainer)

void DauberSetRewardItemView::Setup(const Reward& reward) {
  ShowPicture(m_RewardImage, CasualGame::Get()->m_items->Get(reward.ItemName)->SmallImage());
  m_RewardAmountText->SetText(TextHelper::AddThousandsSeperators(reward.GetQuantity()), true);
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
  ShowPrizes(dauberSet.GetCurrentLevelRewards(), m_DauberSetRewardItemViewTemplate, *m_DauberSetRewardsContainer);
}

void DauberCollectRewardView::OnCollectRewardsClicked() {
  std::deque<Reward> paid;
  const int last = std::min(m_dauberSet->GetLevel(), m_dauberSet->GetPrizeCount());
  for (int level = m_dauberSet->GetLastClaimedLevel() + 1; level <= last; ++level) {
    if (!m_dauberSet->ClaimSetLevelPrize(level)) break;  // what can't be noted would be paid again and again
    const auto prize = m_dauberSet->GetLevelPrize(level);
    if (!prize) continue;
    const std::string source = "dauber_level_" + std::to_string(level);
    for (auto& reward : CasualGame::Get()->Transaction(*prize, "dauber_set_level", source))
      for (auto& [from, part] : reward.finalRewards) paid.insert(paid.end(), part.Rewards.begin(), part.Rewards.end());
  }
  ShowNextReward(std::move(paid));
}

void DauberCollectRewardView::ShowNextReward(std::deque<Reward> rewards) {
  if (rewards.empty()) {
    Show(false);
    return m_onInventoryChanged();
  }
  const Reward reward = rewards.front();
  rewards.pop_front();
  auto* controller = GetObject().GetInParents<CasualViewController>();
  RewardPopup::Create(controller, &controller->GetObject(), reward,
                      engine::Bind(this, [this, rewards = std::move(rewards)] { ShowNextReward(rewards); }), "OK");
}
