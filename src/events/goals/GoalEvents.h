// Events made of goals: a set runs at the times of the event, usually one whose goals follow each other.
#pragma once
#include "events/goals/GoalPoolSets.h"
#include "events/live/EventDepotController.h"

class GoalEvent : public GameEvent {
 public:
  using FinalizedRewards = GoalPoolSet::FinalizedRewards;
  explicit GoalEvent(std::shared_ptr<const RDGoalEvent> record)
      : GameEvent(record), m_goalEventData(std::move(record)) {}
  // The set keeps the event as long as it runs at its times.
  static void Connect(const std::shared_ptr<GoalEvent>& event, GoalPoolSets& goalPoolSets);

  int GetTotalGoals() const { return int(GetOrderedGoals().size()); }
  int GetCompletedGoals() const;  // those that were redeemed as well
  float GetTotalProgressPercentage() const;
  std::vector<std::shared_ptr<Goal>> GetOrderedGoals() const;
  std::shared_ptr<Goal> GetCurrentGoal() const {
    return m_goalPoolSet ? m_goalPoolSet->GetCurrentSequentialGoal() : nullptr;
  }
  bool HasUnclaimedGoal() const;
  int GetNotificationCount() override { return HasUnclaimedGoal() ? 1 : 0; }
  std::optional<FinalizedRewards> RedeemCurrentGoal();
  std::function<void(float before, float now)> OnProgress;  // the share of goals that are done
  const std::string& GetStartNotification() const { return m_goalEventData->startNotification; }
  const std::string& GetEndNotification() const { return m_goalEventData->endNotification; }

 private:
  const std::shared_ptr<const RDGoalEvent> m_goalEventData;
  GoalPoolSet* m_goalPoolSet = nullptr;  // none: its record names none
};

class GoalEvents : public EventDepotController<RDGoalEvent, GoalEvent> {
 public:
  GoalEvents(CasualDataStoreController* dataStoreController, GoalPoolSets& goalPoolSets)
      : EventDepotController(dataStoreController), m_goalPoolSets(goalPoolSets) {}
  void Update(float deltaTime) override;
  std::vector<std::shared_ptr<GoalEvent>> GetAll() { return GetEvents(); }
  std::shared_ptr<GoalEvent> GetUnclaimedGoalEvent();       // the first active one with something to collect
  std::function<void(float before, float now)> OnProgress;  // of any of them

 protected:
  std::shared_ptr<GoalEvent> Create(const std::string& reference) override;

 private:
  GoalPoolSets& m_goalPoolSets;
  bool m_isConnected = false;
};
