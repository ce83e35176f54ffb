// Rewards that a screen wants to present one window at a time.
#pragma once
#include <deque>
#include <functional>

#include "economy/items/ItemView.h"
#include "ui/views/CasualViewController.h"

struct TierRewardData {
  std::string tierName, collectionName;
};

struct RewardQueueData {
  FinalizedReward rewardData;
  float scale = 1;
  std::string event_name, source_sink;
  std::vector<TierRewardData> hiddenRewards;
};

// Runs through its entries at once; an heir shows them.
class RewardWindowQueue : public engine::Living {
 public:
  using Done = std::function<void()>;
  explicit RewardWindowQueue(CasualViewController* parentController) : m_parentController(parentController) {}

  void AddReward(FinalizedReward reward, const std::string& event_name_with_iteration,
                 const std::string& trophyItemName, float scale);
  void ShowNext(Done onAllRewardComplete);
  int GetRewardQueueCount() const { return int(rewardQueue.size()); }
  bool IsRunning() const { return m_isRunning; }  // until a ShowNext finds nothing more

  virtual void GrantRewards(const RewardQueueData& entry);  // those that no window shows

 protected:
  virtual void ShowRewardWindow(const RewardQueueData& entry, Done onAllRewardComplete);
  virtual void OnRewardShown(Done onAllRewardComplete) { ShowNext(std::move(onAllRewardComplete)); }

  engine::Handle<CasualViewController> m_parentController;

 private:
  std::deque<RewardQueueData> rewardQueue;
  bool m_isRunning = false;
};

// Shows the rewards of one entry, each in a popup, and then calls back; the owner goes on to the next entry.
class LMRewardWindowQueue : public RewardWindowQueue {
 public:
  using RewardWindowQueue::RewardWindowQueue;

 protected:
  void ShowRewardWindow(const RewardQueueData& entry, Done onAllRewardComplete) override;

 private:
  void ShowNextReward();
  std::deque<Reward> rewardsToShow;
  Done m_onAllRewardsShown;
};
