#include "ui/popups/RewardWindowQueue.h"

#include "core/CasualGame.h"
#include "ui/popups/DauberUnlockPopup.h"
#include "ui/popups/RewardPopup.h"

void RewardWindowQueue::AddReward(FinalizedReward reward, const std::string& event_name_with_iteration,
                                  const std::string& trophyItemName, float scale) {
  rewardQueue.push_back({std::move(reward),
                         scale,
                         event_name_with_iteration,
                         trophyItemName,
                         {{trophyItemName, event_name_with_iteration}}});
}

void RewardWindowQueue::ShowNext(Done onAllRewardComplete) {
  m_isRunning = !rewardQueue.empty();
  if (!m_isRunning) {
    if (onAllRewardComplete) onAllRewardComplete();
    return;
  }
  const RewardQueueData entry = std::move(rewardQueue.front());
  rewardQueue.pop_front();
  ShowRewardWindow(entry, std::move(onAllRewardComplete));
}

void RewardWindowQueue::ShowRewardWindow(const RewardQueueData& /*entry*/, Done onAllRewardComplete) {
  OnRewardShown(std::move(onAllRewardComplete));
}

void RewardWindowQueue::GrantRewards(const RewardQueueData& entry) {
  RewardGroup group(GrantMethod::All);
  for (auto& hidden : entry.hiddenRewards) group.AddReward(hidden.tierName, 1);
  CasualGame::Get()->Transaction(group, entry.event_name, entry.source_sink);
}

void LMRewardWindowQueue::ShowRewardWindow(const RewardQueueData& entry, Done onAllRewardComplete) {
  m_onAllRewardsShown = std::move(onAllRewardComplete);
  rewardsToShow.clear();
  for (auto& [source, group] : entry.rewardData.finalRewards)
    for (auto& reward : group.GetRewards()) rewardsToShow.push_back(reward);
  ShowNextReward();
}

void LMRewardWindowQueue::ShowNextReward() {
  if (rewardsToShow.empty()) {
    if (auto done = std::exchange(m_onAllRewardsShown, {})) done();
    return;
  }
  const Reward reward = std::move(rewardsToShow.front());
  rewardsToShow.pop_front();
  auto* screen = &m_parentController->GetObject();
  const auto goOn = engine::Bind(this, [this] { ShowNextReward(); });
  if (auto* news = DauberUnlockPopup::Announce(m_parentController.Get(), screen, reward, goOn)) return news->Show();
  RewardPopup::Create(m_parentController.Get(), screen, reward, goOn, "OK");
}
