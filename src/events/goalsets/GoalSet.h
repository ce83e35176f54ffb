// A set of goals of the older kind, which keeps time by itself. Its place is kept in an item of the player, and the
// progress of each goal on a scoreboard of its own.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"
#include "economy/inventory/Item.h"
#include "events/goals/GoalChain.h"
#include "events/goalsets/GoalSetTimer.h"

class CasualGame;

class GoalSetItem : public Item {
 public:
  int CurrentGoalIndex() const { return GetTraitInt("current_goal_index"); }
  int LatestStartTime() const { return GetTraitInt("latest_start_time"); }  // of the cycle, in Unix seconds
  int ScaleLevel() const { return GetTraitInt("scale_level"); }             // the player's, when the cycle began
  std::string GoalSegmentedScalar() const { return GetTraitString("goal_set_segment"); }

  void SetCurrentGoalIndex(int index) { SetItemTrait("current_goal_index", std::to_string(index)); }
  void SetGoalSegmentedScalar(const std::string& reference) { SetItemTrait("goal_set_segment", reference); }
  void StartCycle(int startTime, int scaleLevel);
};

class GoalSet : public GoalChain {
 public:
  GoalSet(CasualGame& game, std::shared_ptr<const RDGoalSet> record, GoalSetTimer timer, bool scaleByDuration)
      : m_goalSetData(std::move(record)), m_game(game), m_timer(timer), m_scaleByDuration(scaleByDuration) {}
  // Where the player has come to, or from the beginning in a new cycle. False when that can't be told yet.
  bool LoadGoals();

  const std::shared_ptr<const RDGoalSet> m_goalSetData;
  GoalCompleteDelegate m_onCompleted;  // of the event that leads through the set

  bool IsActive() const;
  bool ArePreconditionsSatisfied() const;  // it is meant for this player
  bool IsValidForRedemption() const { return IsActive() && GetCurrentSequentialGoal()->IsUnclaimed(); }
  ScoreboardDefinition GetScoreboardDefinition() const;  // of the current goal

  int GetCurrentSequentialIndex() const override;
  GoalPtr GetCurrentSequentialGoal() const override { return m_goals[std::size_t(GetCurrentSequentialIndex())]; }
  GoalList GetAllSequentialGoals() const override { return m_goals; }
  std::optional<FinalizedRewards> RedeemGoal(const std::string& goalReference) override;
  float GetTotalProgressPercentage() const override;

 private:
  GoalPtr MakeGoal(int index) const;

  CasualGame& m_game;
  const GoalSetTimer m_timer;
  const bool m_scaleByDuration;
  std::shared_ptr<GoalSetItem> m_item;
  int m_startTime = 0, m_endTime = 0;  // of the cycle that the goals are for, in Unix seconds
  GoalList m_goals;                    // once for every pass; never empty when they are loaded
};
