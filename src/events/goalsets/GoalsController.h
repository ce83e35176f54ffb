// Goal sets of the older kind. This game's own goals are in events/goals; an event may still lead through one of these.
//
// What counts for a goal is posted to its scoreboard at once, and comes back to the goal when somebody asks for it with
// QueryGoalData. Without records, nothing of this happens.
#pragma once
#include "economy/inventory/MetadataItem.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "events/goalsets/GoalSet.h"
#include "events/schedules/EventSchedule.h"
#include "refdata/DepotController.h"

class GoalsController : public DepotController, public ISignalsAndStorageListener {
 public:
  GoalsController(CasualGame& game, CasualDataStoreController* dataStoreController);

  // The set of an event while that runs, else none. Ask again for each use: it goes when it is over.
  GoalSet* GetGoalSet(const std::string& reference, EventSchedule& schedule, bool scaleByDuration,
                      const GoalSet::GoalCompleteDelegate& onCompleted);
  std::vector<GoalSet*> GetActiveGoalSets() const;  // that are meant for this player
  std::vector<GoalSet*> GetReadyForRedemptionGoalSets() const;
  int GetTotalUnclaimedGoals() const;  // without those of hidden sets
  bool HasUnclaimedGoals() const { return GetTotalUnclaimedGoals() > 0; }
  // Of each active set the goal that counts, and then those that are done, the latest first.
  GoalSet::GoalList GetActiveGoals() const;
  GoalSet::GoalList GetActiveAllTimeGoals() const;  // of sets that aren't renewed
  GoalSet::GoalPtr GetActiveGoal(const std::string& reference) const;
  GoalSet::GoalList GetCompleteUnredeemedGoals() const;
  int GetLastGoalProgressUpdateTime() const { return m_bEnabled ? m_lastGoalProgressUpdateTime : -1; }  // Unix seconds
  std::string GetLastAchievementCompleted() const;  // the name of the last goal of a set that isn't renewed

  void QueryGoalData(std::function<void(bool success)> onComplete);
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;
  void OnGoalRedeemed(const GoalSet& goalSet, const Goal& goal);

 private:
  using Record = std::shared_ptr<const RDGoalSet>;
  void OnFreshTables() override;
  void RefreshGoalSets();
  bool IsUsable(const RDGoalSet& record) const;
  bool ShareItem(const std::vector<Record>& records) const;
  GoalSet* Find(const std::string& reference) const;
  GoalSet* Add(Record record, const GoalSetTimer& timer, bool scaleByDuration = false);

  CasualGame& m_game;
  bool m_bEnabled = false;
  int m_lastGoalProgressUpdateTime = 0;  // when a post was taken last
  std::shared_ptr<MetadataItem> m_goalsMetaData;
  std::vector<Record> m_records;  // that can be used
  std::vector<std::unique_ptr<GoalSet>> m_goalSets;
};
