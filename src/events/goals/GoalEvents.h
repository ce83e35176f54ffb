// Events made of goals: a set runs at the times of the event, usually one whose goals follow each other.
#pragma once
#include "events/goals/GoalPoolSets.h"
#include "events/live/EventDepotController.h"

class GoalEvent : public GameEvent {
 public:
  using FinalizedRewards = GoalChain::FinalizedRewards;
  GoalEvent(CasualGame& game, std::shared_ptr<const RDGoalEvent> record)
      : GameEvent(game, record), m_goalEventData(std::move(record)) {}

  int GetTotalGoals() const { return int(GetOrderedGoals().size()); }
  int GetCompletedGoals() const;  // those that were redeemed as well
  float GetTotalProgressPercentage() const;
  std::vector<std::shared_ptr<Goal>> GetOrderedGoals() const;
  std::shared_ptr<Goal> GetCurrentGoal() const;
  int GetCurrentGoalIndex() const;                              // -1 for none
  int GetIndexForGoal(const std::string& goalReference) const;  // likewise
  float GetCurrentGoalProgress() const;                         // 0 to 1
  bool HasUnclaimedGoal() const;
  int GetNotificationCount() override { return HasUnclaimedGoal() ? 1 : 0; }
  void SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension) override;
  std::optional<FinalizedRewards> RedeemCurrentGoal();
  const std::string& GetGoalPoolSet() const { return m_goalEventData->connectedGoalPoolSet; }  // none: an older set
  std::function<void(float before, float now)> OnProgress;  // the share of goals that are done
  const std::string& GetStartNotification() const { return m_goalEventData->startNotification; }
  const std::string& GetEndNotification() const { return m_goalEventData->endNotification; }

 private:
  friend class GoalEvents;
  const std::shared_ptr<const RDGoalEvent> m_goalEventData;
  std::function<GoalChain*()> m_findGoals = [] { return nullptr; };  // none: its record names none
};

class GoalEvents : public EventDepotController<RDGoalEvent, GoalEvent> {
 public:
  // Finds a set of the older kind, which only lives while its event runs.
  using FindGoalSet =
      std::function<GoalChain*(const std::string& reference, EventSchedule& schedule, bool scaleByDuration,
                               const GoalChain::GoalCompleteDelegate& onCompleted)>;
  GoalEvents(CasualGame& game, CasualDataStoreController* dataStoreController, GoalPoolSets& goalPoolSets,
             FindGoalSet findGoalSet = {})
      : EventDepotController(game, dataStoreController),
        m_goalPoolSets(goalPoolSets),
        m_findGoalSet(std::move(findGoalSet)) {}
  void Update(float deltaTime) override;
  std::shared_ptr<GoalEvent> Get(const std::string& reference) override;
  std::vector<std::shared_ptr<GoalEvent>> GetAll() { return GetEvents(); }
  std::shared_ptr<GoalEvent> GetEventOf(const GoalPoolSet& set);  // that leads through its goals
  std::shared_ptr<GoalEvent> GetUnclaimedGoalEvent();             // the first active one with something to collect
  std::function<void(float before, float now)> OnProgress;        // of any of them

 protected:
  std::shared_ptr<GoalEvent> Create(const std::string& reference) override;

 private:
  GoalChain::GoalCompleteDelegate TellOf(const std::string& eventName) const;
  void ConnectPoolSet(const std::shared_ptr<GoalEvent>& event);

  GoalPoolSets& m_goalPoolSets;
  const FindGoalSet m_findGoalSet;
  std::map<std::string, std::shared_ptr<GoalEvent>> m_leaders;  // through the pool set of that name
  float m_secondsUntilCheck = 0;
};
