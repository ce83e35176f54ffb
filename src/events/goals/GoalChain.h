// Goals that follow each other, each of them redeemed before the next one counts. An event leads through one: a
// GoalPoolSet, or a set of the older kind.
#pragma once
#include "economy/items/ItemView.h"
#include "events/goals/Goal.h"

class GoalChain {
 public:
  using GoalPtr = std::shared_ptr<Goal>;
  using GoalList = std::vector<GoalPtr>;
  using FinalizedRewards = std::vector<FinalizedReward>;
  // The occasion tells it apart from the same goal on another day, or at another place of its chain.
  using GoalCompleteDelegate = std::function<void(const Goal& goal, const std::string& occasion)>;
  virtual ~GoalChain() = default;

  virtual int GetCurrentSequentialIndex() const = 0;  // -1 for none
  virtual GoalPtr GetCurrentSequentialGoal() const = 0;
  virtual GoalList GetAllSequentialGoals() const = 0;
  // Pays a finished goal once. None when nothing was redeemed.
  virtual std::optional<FinalizedRewards> RedeemGoal(const std::string& goalReference) = 0;

  virtual float GetTotalProgressPercentage() const {  // 0 to 1
    const auto total = GetAllSequentialGoals().size();
    return total == 0 ? 0 : float(GetCurrentSequentialIndex()) / float(total);
  }
};
