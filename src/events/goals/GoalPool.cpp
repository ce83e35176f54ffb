/*
 * Builds a player's goals from their records, the saved states and the player's level and segment,
 * and turns them back into states. A pool works in one of two ways: goals drawn at random, each
 * replaced when its wait is over, or the whole list in order, where a place tells how far the
 * player is. Both go through AddGoal. TakeProgress and TakeSequentialProgress only renew the state
 * of goals that are already built.
 */
#include "events/goals/GoalPool.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"

std::optional<GoalSegmentedScalar> GoalSegmentedScalar::Find(CasualGame& game, const std::string& reference) {
  auto record = game.CasualData()->GoalSegmentedScalars()->Get(reference);
  auto segment = record ? game.m_userSegments->Get(record->userSegmentReference) : nullptr;
  return segment ? std::optional<GoalSegmentedScalar>({std::move(record), std::move(segment)}) : std::nullopt;
}

// The order of the references decides: the first whose segment holds for the player wins.
std::optional<GoalSegmentedScalar> GoalSegmentedScalar::Choose(CasualGame& game,
                                                               const Refs<RDGoalSegmentedScalar>& references) {
  for (auto& reference : references)
    if (auto scalar = Find(game, reference); scalar && scalar->m_userSegment->Evaluates(*game.m_userProfiler))
      return scalar;
  return {};
}

GoalSegmentedScalar::Scalars GoalSegmentedScalar::GetScalarsForGoalIndex(int goalIndex) const {
  const auto* scalars = m_goalSegmentedScalar->goalScalarSets.Find(goalIndex);
  return scalars ? *scalars : Scalars{1, 1};
}

// ---------- the goals

// What was finished stays so, also when newer tables ask for more.
static void TakeState(Goal& goal, const GoalState& state) {
  goal.m_progress = state.m_progress;
  goal.m_isRedeemed = state.m_isRedeemed;
  // A goal finished at 10 that now asks for 12 has its requirement lowered to 10, so AddGoal has
  // to work out the requirement before it calls this.
  if (state.m_isFinished) goal.m_requiredProgress = std::min(goal.m_requiredProgress, state.m_progress);
}

void GoalPool::AddGoal(const GoalState& state, int goalIndex, Scalars bonus) {
  const auto record = m_game.CasualData()->Goals()->Get(state.m_goalReference);
  if (!record) return;
  // A stored reference keeps the factors chosen earlier, even if the player has since moved to
  // another segment.
  const auto segmented = state.m_segmentedScalarReference.empty()
                             ? GoalSegmentedScalar::Choose(m_game, m_referenceData->goalSegmentedScalars)
                             : GoalSegmentedScalar::Find(m_game, state.m_segmentedScalarReference);
  const Scalars forPlayer = segmented ? segmented->GetScalarsForGoalIndex(goalIndex) : Scalars{1, 1};
  auto forLevel = [&](const std::string& scaleSet) {
    return m_game.m_scaleSets->GetSafeScaleSet(scaleSet).GetScalarForBoundsValue(m_userLevel, 1);
  };
  // Such a goal has to be met by a single signal, which more time doesn't make bigger, so neither
  // its requirement nor its reward grows with the duration.
  const float duration = record->allOrNothingProgress ? 1 : float(m_durationScaling);

  auto goal = std::make_shared<Goal>();
  goal->m_goalData = record;
  // Cut down to a whole number after all factors: 1.25 for the level, 10 as base and 1.5 for the
  // duration give 18.75, so 18.
  goal->m_requiredProgress =
      engine::TruncateToInt(forLevel(record->requirementScaleSetReference) * float(record->baseRequirement) *
                            forPlayer.requirementsScalar * bonus.requirementsScalar * duration);
  TakeState(*goal, state);
  goal->m_refreshEndTime = state.m_refreshEndTime;
  goal->m_missionFilter = m_game.m_missions->CreateMissionFilter(record->missionReference);
  if (!record->goalRewards.empty()) {
    auto& reward = record->goalRewards.front();
    goal->m_rewards = m_game.m_rewardGroups->GetScaled(
        reward.rewardGroupReference,
        duration * (forLevel(reward.scaleSetReference) * forPlayer.rewardsScalar * bonus.rewardsScalar));
  }
  // Kept with the goal so that GetState saves the choice. When no segment fits, the reference
  // stays empty, and the next AddGoal from that state chooses again.
  const bool isChosen = state.m_segmentedScalarReference.empty() && segmented;
  m_goals.push_back({std::move(goal), isChosen ? segmented->GetReference() : state.m_segmentedScalarReference});
}

int GoalPool::FindGoalIndex(const std::string& goalReference) const {
  auto& goals = m_referenceData->goalsInPool;
  const auto found = std::ranges::find(goals, goalReference);
  return found == goals.end() ? -1 : int(found - goals.begin());
}

std::vector<std::string> GoalPool::GetValidGoals() const {
  std::vector<std::string> valid;
  for (auto& reference : m_referenceData->goalsInPool) {
    const auto record = m_game.CasualData()->Goals()->Get(reference);
    // RefreshGoals relies on the record being there: AddGoal would add nothing without one, and
    // m_goals.back() would not be the drawn goal.
    if (record && m_game.m_userSegments->FitsAll(record->userSegments)) valid.push_back(reference);
  }
  // Each goal held takes out one entry: a pool that lists A, A, B and holds one A still offers A
  // and B.
  for (auto& entry : m_goals)
    if (auto held = std::ranges::find(valid, entry.m_goal->GetReference()); held != valid.end()) valid.erase(held);
  return valid;
}

void GoalPool::AddDrawnGoal(std::vector<std::string>& candidates) {
  const auto drawn = candidates.begin() + engine::TheRandom().Int(0, int(candidates.size()));
  AddGoal({.m_goalReference = *drawn}, FindGoalIndex(*drawn));
  candidates.erase(drawn);
}

void GoalPool::RefreshGoals() {
  m_goals.clear();
  auto candidates = GetValidGoals();
  for (int i = 0; i < m_referenceData->numberOfGoalsToPull && !candidates.empty(); ++i) {
    AddDrawnGoal(candidates);
    m_game.m_tallixController->LogGenericEvent("goal", "goal_created",
                                               CLogGenericGoalEvent(m_goals.back().m_goal->GetReference()));
  }
}

void GoalPool::SetGoalPoolState(const std::vector<GoalState>& states, int currentTime) {
  const auto isNew = [](auto& state) { return state.m_goalReference.empty(); };
  if (std::ranges::all_of(states, isNew)) return RefreshGoals();  // an update has brought this pool
  m_goals.clear();
  // States without a record are set aside and given back by GetGoalPoolState, so that saving
  // doesn't lose them.
  for (auto& state : states)
    if (m_game.CasualData()->Goals()->Get(state.m_goalReference))
      AddGoal(state, FindGoalIndex(state.m_goalReference));
    else
      m_unknown.push_back(state);

  std::vector<GoalPtr> over;  // their wait
  for (auto& entry : m_goals)
    if (entry.m_goal->IsRefreshing() && entry.m_goal->m_refreshEndTime <= currentTime) over.push_back(entry.m_goal);
  auto candidates = GetValidGoals();
  for (auto& goal : over) {
    // Goals removed in this loop can come back. With A, B and C in the pool and the waits of A and
    // B over, A gives way to C; the list is then empty and made anew with A, and B gives way to A.
    if (candidates.empty()) candidates = GetValidGoals();
    // With nothing else to offer, the remaining goals stay, still due for the next call.
    if (candidates.empty()) return;
    std::erase_if(m_goals, [&](auto& entry) { return entry.m_goal == goal; });
    AddDrawnGoal(candidates);
  }
}

// False when a goal's wait is over or a state belongs to another goal, which takes
// SetGoalPoolState to settle. The goals before that one have already taken their states by then.
bool GoalPool::TakeProgress(const std::vector<GoalState>& states, int currentTime) {
  for (std::size_t i = 0; i < std::min(m_goals.size(), states.size()); ++i) {
    Goal& goal = *m_goals[i].m_goal;
    const bool isOver = goal.IsRefreshing() && goal.m_refreshEndTime <= currentTime;  // its wait
    if (isOver || states[i].m_goalReference != goal.GetReference()) return false;
    TakeState(goal, states[i]);
  }
  return true;
}

void GoalPool::SetUpSequential(Scalars scalars, int place, const GoalState& currentState) {
  m_goals.clear();
  auto& goals = m_referenceData->goalsInPool;
  for (int i = 0; i < int(goals.size()); ++i)
    AddGoal({.m_goalReference = goals[std::size_t(i)],
             .m_segmentedScalarReference = currentState.m_segmentedScalarReference},
            i, scalars);
  TakeSequentialProgress(place, currentState);
}

// By its place, since a goal may come more than once. What asks for the same under a new name goes on.
void GoalPool::TakeSequentialProgress(int place, const GoalState& currentState) {
  const auto held = m_game.CasualData()->Goals()->Get(currentState.m_goalReference);
  for (int i = 0; i < int(m_goals.size()); ++i) {
    Goal& goal = *m_goals[std::size_t(i)].m_goal;
    // With place 2, goals 0 and 1 count as redeemed, goal 2 takes the saved progress if its
    // mission is that of the saved goal, and the rest begin at 0.
    const bool isCurrent = i == place && held && held->missionReference == goal.m_goalData->missionReference;
    const GoalState done{.m_isRedeemed = true, .m_progress = std::numeric_limits<int>::max()};
    TakeState(goal, i < place ? done : isCurrent ? currentState : GoalState());
  }
}

// The result points into m_goals, so it holds only until that list changes.
const GoalPool::GoalPoolEntry* GoalPool::Find(const std::string& goalReference) const {
  const auto found =
      std::ranges::find_if(m_goals, [&](auto& entry) { return entry.m_goal->GetReference() == goalReference; });
  return found == m_goals.end() ? nullptr : &*found;
}

std::vector<GoalPool::GoalPtr> GoalPool::GetActiveGoals(bool includeRefreshingGoals) const {
  std::vector<GoalPtr> goals;
  for (auto& entry : m_goals)
    if (includeRefreshingGoals || !entry.m_goal->IsRefreshing()) goals.push_back(entry.m_goal);
  return goals;
}

GoalPool::GoalPtr GoalPool::GetGoal(int index) const {
  return index >= 0 && index < int(m_goals.size()) ? m_goals[std::size_t(index)].m_goal : nullptr;
}

GoalState GoalPool::GetState(const GoalPoolEntry& entry) const {
  const Goal& goal = *entry.m_goal;
  // IsUnclaimed is enough for the last field: a redeemed goal stays complete through its own flag.
  return {goal.GetReference(),   entry.m_segmentedScalarReference,
          goal.m_isRedeemed,     goal.m_progress,
          goal.m_refreshEndTime, goal.IsUnclaimed()};
}

std::vector<GoalState> GoalPool::GetGoalPoolState() const {
  std::vector<GoalState> states;
  for (auto& entry : m_goals) states.push_back(GetState(entry));
  // At the end, so that the built goals keep the places by which TakeProgress compares them.
  states.insert(states.end(), m_unknown.begin(), m_unknown.end());
  return states;
}

std::optional<GoalState> GoalPool::GetGoalState(int index) const {
  return GetGoal(index) ? std::optional(GetState(m_goals[std::size_t(index)])) : std::nullopt;
}

GoalPool::GoalPtr GoalPool::RedeemGoal(const std::string& goalReference) {
  // Of two entries for one goal, the finished one is taken before the redeemed one; Find alone
  // would stop at whichever comes first.
  const auto unclaimed = std::ranges::find_if(m_goals, [&](auto& entry) {  // it may be there more than once
    return entry.m_goal->GetReference() == goalReference && entry.m_goal->IsUnclaimed();
  });
  const auto* entry = unclaimed == m_goals.end() ? Find(goalReference) : &*unclaimed;
  if (!entry || entry->m_goal->m_isRedeemed) return nullptr;
  if (!entry->m_goal->IsComplete()) {
    engine::LogError("Goal: {}, is not actually completed.", goalReference);
    return nullptr;
  }
  entry->m_goal->m_isRedeemed = true;
  return entry->m_goal;
}

bool GoalPool::CanRefreshGoal(const std::string& goalReference) const {
  const auto* entry = Find(goalReference);
  return entry && !entry->m_goal->IsComplete() && !GetValidGoals().empty();
}

void GoalPool::StartRefreshingGoal(const std::string& goalReference, int refreshEndTime) {
  // The goal stays in the list while it waits; SetGoalPoolState draws another for it once the time
  // is reached.
  if (const auto* entry = Find(goalReference)) entry->m_goal->m_refreshEndTime = refreshEndTime;
}
