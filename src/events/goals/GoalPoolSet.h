// The goals of a day, a week or an event. All are open at once, or one follows the other.
#pragma once
#include "events/goals/GoalChain.h"
#include "events/goals/GoalItems.h"
#include "events/goals/GoalPool.h"
#include "events/schedules/EventSchedule.h"

enum class GoalLength { Daily, Weekly, Event, Invalid };

// Tells the player of a goal that was reached. Texts are given with what they say where there is no translation.
struct GoalNotice {
  struct Text {
    const char *reference, *fallback;
  };
  Text title;
  std::string name;  // follows the title
  Text text;
  std::string key;   // one notice a run for each
  std::string goal;  // its reference
};
using ShowGoalNotice = std::function<void(const GoalNotice& notice)>;

class GoalPoolSet : public GoalChain {
 public:
  GoalPoolSet(CasualGame& game, std::shared_ptr<const RDGoalPoolSet> record, ShowGoalNotice showNotice);
  const std::string& GetReference() const { return m_referenceData->reference; }
  bool IsSequential() const { return m_referenceData->isSequential; }
  bool ShowInView() const { return m_referenceData->showInView; }

  // ---------- its time
  void SetSchedule(std::shared_ptr<EventSchedule> schedule);  // an event's takes the place of its own
  bool IsActive() const { return m_eventSchedule->IsActive(); }
  engine::DateTime GetEndTime() const { return m_eventSchedule->EndTime(); }
  GoalLength GetGoalLength() const;
  void LoadGoalsWhenDue();  // the first time, and for each new cycle

  // ---------- its goals
  // The reward for all goals comes first, as a goal of its own.
  GoalList GetActiveGoals(bool includeRefreshingGoals) const;
  bool ContainsGoal(const std::string& goalReference) const;
  int GetAmountOfUnredeemedGoals() const;  // finished ones, with the reward for all
  void ProcessSignal(const Signal& signal);
  void SetGoalCompletedListener(GoalCompleteDelegate listener) { m_goalCompletedListener = std::move(listener); }
  std::optional<FinalizedRewards> RedeemGoal(const std::string& goalReference) override;
  bool IsGoalRefreshable(const std::string& goalReference) const;
  void RefreshGoal(const std::string& goalReference);  // another one will take its place

  // ---------- of a set whose goals follow each other
  int GetCurrentSequentialIndex() const override;
  GoalPtr GetCurrentSequentialGoal() const override;
  GoalList GetAllSequentialGoals() const override;

 private:
  static constexpr int EXTRA_DAYS_UNTIL_EXPIRATION = 7;
  std::shared_ptr<GoalPoolSetItem> GetInventoryItem() const;
  std::vector<std::shared_ptr<GoalItem>> GetGoalItems(const std::string& goalPool, bool newIteration) const;
  std::vector<GoalState> GetGoalStates(const std::string& goalPool) const;
  int GetExpiration() const;
  std::vector<std::string> GetPoolReferences() const;
  void LoadGoals(GoalPoolSetItem& item);
  void TakeProgress(GoalPoolSetItem& item);
  void StartCycle(GoalPoolSetItem& item);
  void SaveGoals();
  void MoveOn(GoalPoolSetItem& item, GoalPool& pool);
  int GetDurationScaling() const;
  GoalPool::Scalars GetScalarsForIteration(int iteration) const;
  void OnGoalCompleted(const Goal& goal);
  GoalList GetOpenGoals(bool includeRefreshingGoals) const;

  std::string GetCompleteAllGoalReference() const { return "complete_all_goals_" + GetReference(); }
  bool IsAllGoalsCompleteRewardEnabled() const { return !m_referenceData->rewardForCompletingAllGoals.empty(); }
  GoalPtr MakeCompleteAllGoal(const GoalList& goals) const;
  std::optional<RewardGroup> GetRewardForCompletingAllGoals(const GoalPoolSetItem& item) const;
  std::optional<FinalizedRewards> GrantAllGoalsCompleteReward(GoalPoolSetItem& item);

  CasualGame& m_game;
  const std::shared_ptr<const RDGoalPoolSet> m_referenceData;
  const ShowGoalNotice m_showNotice;
  const GoalItems m_items;
  std::shared_ptr<EventSchedule> m_eventSchedule;
  GoalCompleteDelegate m_goalCompletedListener;
  std::vector<GoalPool> m_goalPools;
  int m_iteration = 0;  // of goals that follow each other and have begun anew
  bool m_isLoaded = false;
};
