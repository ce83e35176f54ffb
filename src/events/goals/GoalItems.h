// Where goals are kept: in one item for each set, named like it, and one for each goal, named after its pool. Older
// games had a fixed number of items for both, of which each served any set. A cycle that began there ends there.
#pragma once
#include "economy/inventory/Item.h"
#include "events/goals/Goal.h"

class CasualGame;

class GoalItem : public Item {
 public:
  std::string GetGoalPoolSetReference() const { return GetTraitString("goal_pool_set_reference"); }
  std::string GetGoalPoolReference() const { return GetTraitString("goal_pool_reference"); }
  GoalState GetState() const;
  void SetState(const std::string& goalPoolSet, const std::string& goalPool, const GoalState& state);
  void Reset() { SetState("", "", {.m_progress = -1}); }

 private:
  void Set(const std::string& trait, engine::JsonValue value);
};

// One cycle of a set.
class GoalPoolSetItem : public Item {
 public:
  std::string GetGoalPoolSetReference() const { return GetTraitString("goal_pool_set_reference"); }
  int GetStartTime() const { return GetTraitInt("start_time", -1); }      // Unix seconds
  int GetLastUserLevel() const { return GetTraitInt("user_level", -1); }  // when the cycle began; -1: none did
  bool HasRedeemedAllGoalsReward() const { return GetTraitBool("redeemed_all_goals_reward"); }
  std::string GetLastGoalSegmentedScalar() const { return GetTraitString("goal_segmented_scalar"); }
  int GetSequentialGoalIndex() const { return GetTraitInt("sequential_goal_index", -1); }
  int GetSequentialIteration() const { return GetTraitInt("sequential_iteration", -1); }

  void StartCycle(const std::string& goalPoolSet, int startTime, int userLevel, const std::string& segmentedScalar);
  void SetRedeemedAllGoalsReward() { SetItemTrait("redeemed_all_goals_reward", true); }
  void SetSequence(int goalIndex, int iteration);
  void Reset();
};

class GoalItems {
 public:
  explicit GoalItems(CasualGame& game) : m_game(game) {}
  bool UseNewItems() const;

  // None while the inventory isn't ready.
  std::shared_ptr<GoalPoolSetItem> GetGoalPoolSetItem(const std::string& goalPoolSet, int startTime) const;
  // For so many of the pool's goals, in their order. A new iteration empties those of the last one.
  std::vector<std::shared_ptr<GoalItem>> GetGoalItems(const std::string& goalPool, int count,
                                                      const std::string& goalPoolSet, int startTime,
                                                      bool newIteration) const;

 private:
  bool IsInOldItems(const std::string& goalPoolSet, int startTime) const;
  template <class T>
  std::shared_ptr<T> GetItem(const std::string& reference) const;
  template <class T>
  std::vector<std::shared_ptr<T>> GetOldItems(const std::string& goalPoolSet = "") const;  // of all sets, or of one
  template <class T>
  std::vector<std::shared_ptr<T>> GetFreeOldItems(int count) const;
  template <class T>
  void FreeForgotten() const;

  CasualGame& m_game;
};
