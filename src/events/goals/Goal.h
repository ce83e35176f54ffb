#pragma once
#include "events/goals/Missions.h"
#include "refdata/rewards/RewardGroup.h"

// How a goal is kept.
struct GoalState {
  std::string m_goalReference;
  std::string m_segmentedScalarReference;  // of the factors that were chosen for the player
  bool m_isRedeemed = false;
  int m_progress = 0;
  int m_refreshEndTime = -1;  // when another goal takes its place, in Unix seconds; -1: never
  bool m_isFinished = false;  // and waits to be collected
};

// Something to do, worked out for this player.
struct Goal {
  std::shared_ptr<const RDGoal> m_goalData;
  int m_requiredProgress = 0;
  int m_progress = 0;  // goes on when there is enough
  bool m_isRedeemed = false;
  std::optional<RewardGroup> m_rewards;
  int m_refreshEndTime = -1;
  MissionFilter m_missionFilter;

  const std::string& GetReference() const { return m_goalData->reference; }
  // What was collected stays done, also when newer tables ask for more.
  bool IsComplete() const { return m_isRedeemed || m_progress >= m_requiredProgress; }
  bool IsUnclaimed() const { return IsComplete() && !m_isRedeemed; }
  bool IsRefreshing() const { return m_refreshEndTime >= 0; }
  int GetClampedProgress() const {
    return m_isRedeemed ? m_requiredProgress : std::min(m_progress, m_requiredProgress);
  }
  float GetCompletionPercentage() const {  // 0 to 1
    return IsComplete() ? 1 : std::max(0.f, float(m_progress) / float(m_requiredProgress));
  }
  int ProcessSignal(const Signal& signal) const {  // what the signal is worth
    const int amount = m_missionFilter ? m_missionFilter(signal) : 0;
    return m_goalData->allOrNothingProgress && amount < m_requiredProgress ? 0 : amount;
  }
};
