#pragma once
#include "economy/signals/SignalsAndStorageController.h"
#include "events/goals/GoalPoolSet.h"

class GoalPoolSets : public DepotController, public ISignalsAndStorageListener {
 public:
  GoalPoolSets(CasualGame& game, CasualDataStoreController* dataStoreController, ShowGoalNotice showNotice);
  void Update(float deltaTime) override;

  std::shared_ptr<GoalPoolSet> Get(const std::string& reference);
  // In the order of the table. None before the game's first load is complete: until then the player's own tables and
  // goals aren't here.
  std::vector<std::shared_ptr<GoalPoolSet>> GetActive();
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;

  const ShowGoalNotice ShowNotice;

 private:
  CasualGame& m_game;
  engine::OrderedMap<std::string, std::shared_ptr<GoalPoolSet>> m_goalPoolSets;  // with the records of their first use
  float m_timeElapsed = 0;
};
