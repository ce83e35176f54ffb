// The goals of one pool for the running cycle: drawn from those that suit the player, or all of them in their order.
#pragma once
#include "events/goals/Goal.h"

class CasualGame;
class UserSegment;

// Factors for the goals of one group of players, by the goal's place in its pool.
class GoalSegmentedScalar {
 public:
  using Scalars = RDGoalSegmentedScalar::GoalScalarSet;
  GoalSegmentedScalar(std::shared_ptr<const RDGoalSegmentedScalar> record, std::shared_ptr<UserSegment> userSegment)
      : m_goalSegmentedScalar(std::move(record)), m_userSegment(std::move(userSegment)) {}
  // None when the record or its group of players doesn't exist.
  static std::optional<GoalSegmentedScalar> Find(CasualGame& game, const std::string& reference);
  // The first of them whose players this one belongs to.
  static std::optional<GoalSegmentedScalar> Choose(CasualGame& game, const Refs<RDGoalSegmentedScalar>& references);

  const std::string& GetReference() const { return m_goalSegmentedScalar->reference; }
  Scalars GetScalarsForGoalIndex(int goalIndex) const;

 private:
  std::shared_ptr<const RDGoalSegmentedScalar> m_goalSegmentedScalar;
  std::shared_ptr<UserSegment> m_userSegment;
};

class GoalPool {
 public:
  using Scalars = GoalSegmentedScalar::Scalars;
  using GoalPtr = std::shared_ptr<Goal>;

  // The level stays that of the cycle's first day.
  GoalPool(CasualGame& game, std::shared_ptr<const RDGoalPool> record, int userLevel, int durationScaling)
      : m_game(game), m_referenceData(std::move(record)), m_userLevel(userLevel), m_durationScaling(durationScaling) {}

  void RefreshGoals();                                                           // draws new ones
  void SetGoalPoolState(const std::vector<GoalState>& states, int currentTime);  // takes up what was kept
  // All of them in their order, from the beginning or from the goal at that place on.
  void SetUpSequential(Scalars scalars, int place = 0, const GoalState& currentState = {});

  // What another device did for these goals; they still ask for the same. False when they aren't the ones it knows.
  bool TakeProgress(const std::vector<GoalState>& states, int currentTime);
  void TakeSequentialProgress(int place, const GoalState& currentState);

  const std::string& GetReference() const { return m_referenceData->reference; }
  bool ContainsGoal(const std::string& goalReference) const { return Find(goalReference) != nullptr; }
  std::vector<GoalPtr> GetActiveGoals(bool includeRefreshingGoals) const;
  GoalPtr GetGoal(int index) const;  // none when there is no such place
  std::vector<GoalState> GetGoalPoolState() const;
  std::optional<GoalState> GetGoalState(int index) const;

  GoalPtr RedeemGoal(const std::string& goalReference);  // none unless it is finished and wasn't redeemed yet

  // A goal may be swapped for another, which comes when the wait is over and the goals are loaded the next time.
  bool CanRefreshGoal(const std::string& goalReference) const;
  void StartRefreshingGoal(const std::string& goalReference, int refreshEndTime);

 private:
  struct GoalPoolEntry {
    GoalPtr m_goal;
    std::string m_segmentedScalarReference;
  };
  const GoalPoolEntry* Find(const std::string& goalReference) const;
  std::vector<std::string> GetValidGoals() const;  // that could be drawn beside those that are there
  int FindGoalIndex(const std::string& goalReference) const;
  void AddGoal(const GoalState& state, int goalIndex, Scalars scalars = {1, 1});  // nothing without its record
  void AddDrawnGoal(std::vector<std::string>& candidates);
  GoalState GetState(const GoalPoolEntry& entry) const;

  CasualGame& m_game;
  std::shared_ptr<const RDGoalPool> m_referenceData;
  std::vector<GoalPoolEntry> m_goals;
  std::vector<GoalState> m_unknown;  // the tables lack them, as those of a start without a network may; they stay kept
  int m_userLevel;
  int m_durationScaling;
};
