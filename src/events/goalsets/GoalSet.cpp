/*
 * Turns the record of a goal set into goals for one player and redeems them one after another.
 * LoadGoals finds the player's place in an inventory item, starts a new cycle there when one is
 * due, and builds the goals through MakeGoal. Whatever deals with the current goal needs LoadGoals
 * to have succeeded before. The place in the item decides which goals count as redeemed, and
 * RedeemGoal moves it on by one.
 */
#include "events/goalsets/GoalSet.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "engine/base/Numbers.h"
#include "events/goals/GoalPool.h"
#include "events/goalsets/GoalsController.h"

void GoalSetItem::StartCycle(int startTime, int scaleLevel) {
  SetCurrentGoalIndex(0);
  SetItemTrait("latest_start_time", std::to_string(startTime));
  SetItemTrait("scale_level", std::to_string(scaleLevel));
}

bool GoalSet::LoadGoals() {
  const auto now = m_game.GetCurrentTime();
  const int start = m_timer.GetLatestStartTime(now).ToUnix();
  m_item = m_game.m_inventory->GetItem<GoalSetItem>(m_goalSetData->goalSetItem);
  const int known = m_item ? m_item->LatestStartTime() : 0;
  // A cycle is new when the item isn't held, when the start it remembers is older than the present
  // one, or when that start lies ahead of the clock.
  const bool isNewCycle = m_item && (m_item->Quantity() < 1 || known < start || m_game.m_time->LiesAhead(known));
  // Starting a cycle resets the player's place, so it waits for an accurate time. Goals loaded
  // earlier stay as they are.
  if (!m_item || (isNewCycle && !m_game.m_time->IsTimeAccurate())) return false;
  // Within a cycle the goals are built once, so the progress they hold survives repeated calls.
  if (!isNewCycle && !m_goals.empty()) return true;

  if (isNewCycle) m_item->StartCycle(start, m_game.m_inventory->GetUserLevel());
  if (isNewCycle || m_item->GoalSegmentedScalar().empty()) {
    const auto chosen = GoalSegmentedScalar::Choose(m_game, m_goalSetData->goalSegmentedScalars);
    m_item->SetGoalSegmentedScalar(chosen ? chosen->GetReference() : "");
  }
  // Both times are set before the goals are built, because MakeGoal reckons the days from them.
  m_startTime = start;
  m_endTime = m_timer.GetEndTime(now).ToUnix();
  m_goals.clear();
  // The iterations come on top of the first pass: 3 goals with 2 iterations make 3 passes and 9
  // goals.
  const int passes = std::max(0, m_goalSetData->loopingIterations) + 1;
  for (int i = 0; i < passes * int(m_goalSetData->goals.size()); ++i) m_goals.push_back(MakeGoal(i));
  // At last, since others hear of it and may ask for the goals.
  const std::string& reference = m_goalSetData->goalSetItem;
  if (isNewCycle) m_game.m_inventory->Transaction(reference, 1, reference, "goal");
  return true;
}

GoalSet::GoalPtr GoalSet::MakeGoal(int index) const {
  // With 3 goals, index 7 is goal 1 of pass 2, both counted from 0.
  const int goalCount = int(m_goalSetData->goals.size()), goalIndex = index % goalCount, pass = index / goalCount;
  auto goal = std::make_shared<Goal>();
  goal->m_goalData = m_game.CasualData()->Goals()->Get(m_goalSetData->goals[std::size_t(goalIndex)]);
  const RDGoal& record = *goal->m_goalData;

  auto scalarOf = [&](const std::string& scaleSet, int value) {
    return m_game.m_scaleSets->GetSafeScaleSet(scaleSet).GetScalarForBoundsValue(value, 1);
  };
  const int level = m_item->ScaleLevel();
  const auto segmented = GoalSegmentedScalar::Find(m_game, m_item->GoalSegmentedScalar());
  const auto forPlayer = segmented ? segmented->GetScalarsForGoalIndex(goalIndex) : GoalSegmentedScalar::Scalars{1, 1};
  constexpr int kDay = 86400;
  // Whole days only: 3 days and 5 hours count as 3.
  const int days = m_scaleByDuration && !record.allOrNothingProgress ? (m_endTime - m_startTime) / kDay : 1;

  // Fractions are dropped here and again after the level is applied. A base of 10 with a pass
  // scalar of 1.25 gives 12, and a level scalar of 2 then makes it 24, not 25.
  const int required = engine::TruncateToInt(float(record.baseRequirement) *
                                             (scalarOf(m_goalSetData->requirementsScaleSet, pass) * float(days)) *
                                             forPlayer.requirementsScalar);
  goal->m_requiredProgress =
      engine::TruncateToInt(scalarOf(record.requirementScaleSetReference, level) * float(required));

  // Groups that bring the same item are added up into one reward.
  engine::OrderedMap<std::string, int> total;
  for (auto& [group, scaleSet] : record.goalRewards) {
    const auto scaled =
        m_game.m_rewardGroups->GetScaled(group, scalarOf(m_goalSetData->rewardsScaleSet, pass) * float(days) *
                                                    forPlayer.rewardsScalar * scalarOf(scaleSet, level));
    if (!scaled) continue;
    for (auto& reward : scaled->Settle().Rewards) VexoMath::AddTo(total, reward.ItemName, reward.QuantityMin);
  }
  goal->m_rewards.emplace();
  for (auto& [item, quantity] : total) goal->m_rewards->AddReward(item, quantity);

  // Goals before the player's place are already redeemed. QueryGoalData only asks about current
  // goals, so their progress is filled in here.
  goal->m_isRedeemed = index < m_item->CurrentGoalIndex();
  if (goal->m_isRedeemed) goal->m_progress = goal->m_requiredProgress;
  goal->m_missionFilter = m_game.m_missions->CreateMissionFilter(record.missionReference);
  return goal;
}

bool GoalSet::IsActive() const { return m_timer.IsActive(m_game.GetCurrentTime()); }

bool GoalSet::ArePreconditionsSatisfied() const {
  return std::ranges::all_of(m_goalSetData->userSegmentPreconditions, [this](auto& name) {
    // A segment that is missing or invalid doesn't keep the player out.
    const auto segment = m_game.m_userSegments->Get(name);
    return !segment || !segment->IsValid() || segment->Evaluates(*m_game.m_userProfiler);
  });
}

// Once the last of 3 goals is redeemed the item holds 3, but this stays at 2, so there is still a
// current goal.
int GoalSet::GetCurrentSequentialIndex() const {
  return std::clamp(m_item->CurrentGoalIndex(), 0, int(m_goals.size()) - 1);
}

ScoreboardDefinition GoalSet::GetScoreboardDefinition() const {
  constexpr int kDay = 86400;
  // The index and the start time give the same goal a board of its own in each pass and cycle.
  return {fmt::format("{}_{}_{}_{}", m_goalSetData->reference, GetCurrentSequentialGoal()->GetReference(),
                      GetCurrentSequentialIndex(), m_startTime),
          m_startTime, m_endTime, VexoMath::Sum(m_endTime, kDay), ""};
}

float GoalSet::GetTotalProgressPercentage() const {
  // At index 1 of 4 goals, with half of that goal done, this is (1 + 0.5) / 4 = 0.375.
  return (float(GetCurrentSequentialIndex()) + GetCurrentSequentialGoal()->GetCompletionPercentage()) /
         float(m_goals.size());
}

std::optional<GoalSet::FinalizedRewards> GoalSet::RedeemGoal(const std::string& goalReference) {
  // Held by its own pointer, because the current goal is already the next one when the place has
  // moved on.
  const GoalPtr goal = GetCurrentSequentialGoal();
  if (!IsValidForRedemption() || goal->GetReference() != goalReference) return {};
  goal->m_isRedeemed = true;
  m_item->SetCurrentGoalIndex(GetCurrentSequentialIndex() + 1);  // before it is paid, since what is paid may count
  m_game.m_goals->OnGoalRedeemed(*this, *goal);
  return m_game.Transaction(*goal->m_rewards, goalReference, "goal");
}
