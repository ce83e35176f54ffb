/*
 * Runs one set of goals through the cycles of its schedule: draws or lines them up, counts signals
 * towards them and pays them out. What is kept lives in an inventory item for the set and further
 * items for its goals; the pools are a working copy of it. A signal that counts, or a goal to be
 * redeemed, therefore first takes up the kept state, then changes the goals, then saves them.
 * LoadGoalsWhenDue has to have filled the pools before. A sequential set uses one pool and reads
 * its place in the chain from the item.
 */
#include "events/goals/GoalPoolSet.h"

#include <fmt/format.h>

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/RewardTables.h"
#include "events/schedules/EventSchedules.h"

GoalPoolSet::GoalPoolSet(CasualGame& game, std::shared_ptr<const RDGoalPoolSet> record, ShowGoalNotice showNotice)
    : m_game(game), m_referenceData(std::move(record)), m_showNotice(std::move(showNotice)), m_items(game) {
  SetSchedule(m_game.m_schedules->Get(m_referenceData->eventSchedule));
}

// ---------- time

void GoalPoolSet::SetSchedule(std::shared_ptr<EventSchedule> schedule) {
  m_eventSchedule = std::move(schedule);
  // Makes the next load read the goals from what is kept, even within the same cycle. Under an
  // invalid schedule the set stays unloaded and RedeemGoal refuses.
  m_isLoaded = false;
  if (!m_eventSchedule->IsValid()) return;
  if (m_items.UseNewItems())
    if (const auto item = GetInventoryItem()) item->SetItemExpiration(GetExpiration());
  if (IsActive()) LoadGoalsWhenDue();
}

int GoalPoolSet::GetExpiration() const {
  return VexoMath::Sum(GetEndTime().ToUnix(), EXTRA_DAYS_UNTIL_EXPIRATION * 24 * 3600);
}

GoalLength GoalPoolSet::GetGoalLength() const {
  // Fractions of a day count: 36 hours give 1.5 and are daily, 168 give 7 and are weekly, 12 give
  // 0.5 and are invalid.
  const double days = (GetEndTime() - m_eventSchedule->StartTime()).TotalHours() / 24;
  return days >= 7 ? GoalLength::Weekly : days >= 1 ? GoalLength::Daily : GoalLength::Invalid;
}

int GoalPoolSet::GetDurationScaling() const {
  return m_referenceData->scaleByDuration ? (GetEndTime() - m_eventSchedule->StartTime()).DaysPart() : 1;
}

GoalPool::Scalars GoalPoolSet::GetScalarsForIteration(int iteration) const {
  // Goals that are open at once keep the factor 1 for both. The demand's factor has to come before
  // the reward's.
  auto get = [&](const std::string& scaleSet) {
    return IsSequential() ? m_game.m_scaleSets->Get(scaleSet).GetScalarForBoundsValue(iteration, 1) : 1;
  };
  return {get(m_referenceData->iterationRequirementScaleSet), get(m_referenceData->iterationRewardScaleSet)};
}

// ---------- what is kept

std::shared_ptr<GoalPoolSetItem> GoalPoolSet::GetInventoryItem() const {
  return m_items.GetGoalPoolSetItem(GetReference(), m_eventSchedule->GetStartTimeInUnixSeconds());
}

// Of goals that follow each other, only the current one is kept.
std::vector<std::shared_ptr<GoalItem>> GoalPoolSet::GetGoalItems(const std::string& goalPool, bool newIteration) const {
  const auto record = m_game.CasualData()->GoalPools()->Get(goalPool);
  const int count = IsSequential() ? 1 : record ? record->numberOfGoalsToPull : 0;
  return m_items.GetGoalItems(goalPool, count, GetReference(), m_eventSchedule->GetStartTimeInUnixSeconds(),
                              newIteration);
}

std::vector<GoalState> GoalPoolSet::GetGoalStates(const std::string& goalPool) const {
  std::vector<GoalState> states;
  for (auto& item : GetGoalItems(goalPool, false)) states.push_back(item->GetState());
  return states;
}

std::vector<std::string> GoalPoolSet::GetPoolReferences() const {
  std::vector<std::string> pools(m_referenceData->goalPools.begin(), m_referenceData->goalPools.end());
  // Cut before the unknown pools are dropped: with A and B and no record for A, a sequential set
  // gets no pool rather than B. Pools without a record must go, since GoalPool reads its record
  // unchecked.
  if (IsSequential() && pools.size() > 1) pools.resize(1);
  std::erase_if(pools, [&](auto& reference) { return !m_game.CasualData()->GoalPools()->Get(reference); });
  return pools;
}

// Which cycle it is says the server's clock alone: by the device's, a wrong date would draw new goals over finished
// ones. So would a server's that lies behind for one start.
void GoalPoolSet::LoadGoalsWhenDue() {
  const auto item = m_eventSchedule->IsValid() ? GetInventoryItem() : nullptr;
  if (!item) return;
  const bool hasGoals = item->GetLastUserLevel() != -1;
  const bool isNewCycle = !hasGoals || item->GetStartTime() != m_eventSchedule->GetStartTimeInUnixSeconds();
  // First goals are drawn even while the clock lies behind, as there are none yet to overwrite.
  // Both cases need an accurate time.
  const bool isKnown = m_game.m_time->IsTimeAccurate() && !(hasGoals && m_game.m_time->IsBehind());
  // While the clock is in doubt, a new cycle falls through to the second branch, which loads the
  // kept goals for the time being. If nothing is due, the method ends without saving.
  if (isNewCycle && isKnown)
    StartCycle(*item);
  else if (hasGoals && !m_isLoaded)
    LoadGoals(*item);
  else
    return;
  m_isLoaded = true;
  // Loading can change goals too, as when MoveOn goes on in a longer chain, so both branches save.
  SaveGoals();
}

void GoalPoolSet::StartCycle(GoalPoolSetItem& item) {
  // Level and group factors are stored in the item, so LoadGoals and the reward for all still use
  // those of the cycle's start after the player has levelled up.
  const int level = m_game.m_inventory->GetUserLevel();
  const auto scalar = GoalSegmentedScalar::Choose(m_game, m_referenceData->userSegmentScalars);
  item.StartCycle(GetReference(), m_eventSchedule->GetStartTimeInUnixSeconds(), level,
                  scalar ? scalar->GetReference() : "");
  if (IsSequential()) item.SetSequence(0, 0);
  if (m_items.UseNewItems()) item.SetItemExpiration(GetExpiration());
  m_goalPools.clear();
  for (auto& reference : GetPoolReferences()) {
    if (m_items.UseNewItems())
      for (auto& goalItem : GetGoalItems(reference, true)) {
        // SaveGoals writes only as many items as there are states, so an item without a new goal
        // would otherwise keep its old one.
        goalItem->Reset();
        goalItem->SetItemExpiration(GetExpiration());
      }
    auto& pool =
        m_goalPools.emplace_back(m_game, m_game.CasualData()->GoalPools()->Get(reference), level, GetDurationScaling());
    IsSequential() ? pool.SetUpSequential(GetScalarsForIteration(0)) : pool.RefreshGoals();
  }
  m_iteration = 0;
}

void GoalPoolSet::LoadGoals(GoalPoolSetItem& item) {
  m_goalPools.clear();
  m_iteration = item.GetSequentialIteration();
  for (auto& reference : GetPoolReferences()) {
    const auto states = GetGoalStates(reference);
    GoalPool pool(m_game, m_game.CasualData()->GoalPools()->Get(reference), item.GetLastUserLevel(),
                  GetDurationScaling());
    if (!IsSequential())
      pool.SetGoalPoolState(states, m_game.GetTime());
    else if (!states.empty())
      pool.SetUpSequential(GetScalarsForIteration(m_iteration), item.GetSequentialGoalIndex(), states.front());
    m_goalPools.push_back(std::move(pool));
  }
  // Whoever had come to its end goes on where the chain has become longer.
  if (const auto current = GetCurrentSequentialGoal(); current && current->m_isRedeemed)
    MoveOn(item, m_goalPools.front());
}

// Another device may have gone on with them.
void GoalPoolSet::TakeProgress(GoalPoolSetItem& item) {
  // Another round has other demands and rewards, so the goals are built anew instead of just
  // taking over progress.
  if (IsSequential() && item.GetSequentialIteration() != m_iteration) return LoadGoals(item);
  // LoadGoals clears the vector this loop walks through, so the loop has to be left right after
  // it. Callers must fetch their goals again afterwards.
  for (auto& pool : m_goalPools) {
    const auto states = GetGoalStates(pool.GetReference());
    if (IsSequential() && !states.empty())
      pool.TakeSequentialProgress(item.GetSequentialGoalIndex(), states.front());
    else if (!IsSequential() && !pool.TakeProgress(states, m_game.GetTime()))
      return LoadGoals(item);
  }
}

void GoalPoolSet::SaveGoals() {
  for (auto& pool : m_goalPools) {
    auto states = pool.GetGoalPoolState();
    if (IsSequential()) {  // the others follow from its place
      // The place comes from the item, so MoveOn has to come before SaveGoals if the next goal is
      // to be kept.
      const auto current = pool.GetGoalState(GetCurrentSequentialIndex());
      states = current ? std::vector{*current} : std::vector<GoalState>();
    }
    const auto items = GetGoalItems(pool.GetReference(), true);
    for (std::size_t i = 0; i < std::min(states.size(), items.size()); ++i)
      items[i]->SetState(GetReference(), pool.GetReference(), states[i]);
  }
}

// ---------- progress

void GoalPoolSet::ProcessSignal(const Signal& signal) {
  LoadGoalsWhenDue();  // a new day may just have begun
  const auto item = GetInventoryItem();
  // The first pass only asks for amounts, so a signal that moves nothing costs no save. Without
  // open goals none_of is true, and the method ends here too.
  auto isWorth = [&](auto& goal) { return goal->ProcessSignal(signal) != 0; };
  if (!item || std::ranges::none_of(GetOpenGoals(true), isWorth)) return;
  TakeProgress(*item);
  for (auto& goal : GetOpenGoals(true)) {
    // Taken before the amount is added, so that a goal is announced once: with 10 asked, the step
    // from 8 to 10 announces it and later signals don't.
    const bool wasComplete = goal->IsComplete();
    goal->m_progress = VexoMath::Sum(goal->m_progress, goal->ProcessSignal(signal));
    if (!wasComplete && goal->IsUnclaimed()) OnGoalCompleted(*goal);
  }
  SaveGoals();
}

void GoalPoolSet::OnGoalCompleted(const Goal& goal) {
  m_game.m_tallixController->LogGenericEvent("goal_earned", "goal",
                                             CLogGoalComplete(goal.GetReference(), m_game.m_inventory->GetUserLevel()));
  // Tells repeated completions of one goal apart by cycle, round and place. Goal G of a cycle
  // starting at 5000, in round 2 at place 3, gives G_5000_2_3; where goals are open at once, the
  // place is -1.
  const std::string occasion =
      fmt::format("{}_{}_{}_{}", goal.GetReference(), m_eventSchedule->GetStartTimeInUnixSeconds(), m_iteration,
                  GetCurrentSequentialIndex());
  if (ShowInView())
    m_showNotice({.title = {"goal_complete_toaster_title", "Goal Complete"},
                  .name = goal.m_goalData->displayName,
                  .text = {"goal_complete_toaster_text",
                           "You have finished a goal! Head to the goals screen to claim your prize."},
                  .key = occasion,
                  .goal = goal.GetReference()});
  if (m_goalCompletedListener) m_goalCompletedListener(goal, occasion);
}

// ---------- what is shown

GoalPoolSet::GoalList GoalPoolSet::GetOpenGoals(bool includeRefreshingGoals) const {
  if (IsSequential()) {
    const auto current = GetCurrentSequentialGoal();
    return current ? GoalList{current} : GoalList();
  }
  GoalList goals;
  for (auto& pool : m_goalPools)
    for (auto& goal : pool.GetActiveGoals(includeRefreshingGoals)) goals.push_back(goal);
  return goals;
}

GoalPoolSet::GoalList GoalPoolSet::GetActiveGoals(bool includeRefreshingGoals) const {
  auto goals = GetOpenGoals(includeRefreshingGoals);
  if (IsSequential() || goals.empty()) return goals;
  if (auto all = MakeCompleteAllGoal(goals)) goals.insert(goals.begin(), std::move(all));
  return goals;
}

int GoalPoolSet::GetAmountOfUnredeemedGoals() const {
  // Refreshing goals are included, so the reward for all is measured against the same goals as in
  // GrantAllGoalsCompleteReward.
  const auto goals = GetActiveGoals(true);
  return int(std::ranges::count_if(goals, [](auto& goal) { return goal->IsUnclaimed(); }));
}

bool GoalPoolSet::ContainsGoal(const std::string& goalReference) const {
  return (IsAllGoalsCompleteRewardEnabled() && goalReference == GetCompleteAllGoalReference()) ||
         std::ranges::any_of(m_goalPools, [&](auto& pool) { return pool.ContainsGoal(goalReference); });
}

// ---------- redeeming

std::optional<GoalPoolSet::FinalizedRewards> GoalPoolSet::RedeemGoal(const std::string& goalReference) {
  const auto item = GetInventoryItem();
  if (!item || !m_isLoaded) return {};
  // Another device may have redeemed the goal already. The pool is looked up only after this,
  // since the pools may have been rebuilt.
  TakeProgress(*item);
  if (IsAllGoalsCompleteRewardEnabled() && goalReference == GetCompleteAllGoalReference())
    return GrantAllGoalsCompleteReward(*item);
  const auto pool = std::ranges::find_if(m_goalPools, [&](auto& pool) { return pool.ContainsGoal(goalReference); });
  const GoalPtr goal = pool == m_goalPools.end() ? nullptr : pool->RedeemGoal(goalReference);
  if (!goal) return {};
  if (IsSequential()) MoveOn(*item, *pool);
  SaveGoals();  // before it is paid, since what is paid may count for goals
  // A goal without rewards still gives a value, an empty one; no value at all means that nothing
  // was redeemed.
  return goal->m_rewards ? m_game.Transaction(*goal->m_rewards, goalReference, "goal") : FinalizedRewards();
}

// After the last goal they begin anew, with greater demands and rewards, or the last one stays.
void GoalPoolSet::MoveOn(GoalPoolSetItem& item, GoalPool& pool) {
  int next = item.GetSequentialGoalIndex() + 1, iteration = item.GetSequentialIteration();
  if (!pool.GetGoal(next)) {
    // The number counts the rounds after the first: with 2, rounds 0, 1 and 2 are played. Of 3
    // goals, redeeming place 2 in round 0 leads to place 0 in round 1; in round 2 the item stays
    // as it is.
    if (iteration >= m_referenceData->numberOfIterations) return;
    pool.SetUpSequential(GetScalarsForIteration(m_iteration = ++iteration));
    next = 0;
  }
  item.SetSequence(next, iteration);
}

// The reward for all is shown as one more goal.
GoalPoolSet::GoalPtr GoalPoolSet::MakeCompleteAllGoal(const GoalList& goals) const {
  const auto item = IsAllGoalsCompleteRewardEnabled() ? GetInventoryItem() : nullptr;
  if (!item) return nullptr;
  auto record = std::make_shared<RDGoal>(GetCompleteAllGoalReference());
  record->displayName = m_referenceData->completionGoalTitle;
  record->iconImageSourcePath = "icons/trophy";
  auto all = std::make_shared<Goal>();
  all->m_goalData = std::move(record);
  // With 5 goals of which 3 are finished, this one stands at 3 of 5. It is made anew on each call,
  // so whether it was redeemed has to come from the item.
  all->m_requiredProgress = int(goals.size());
  all->m_progress = int(std::ranges::count_if(goals, [](auto& goal) { return goal->IsComplete(); }));
  all->m_isRedeemed = item->HasRedeemedAllGoalsReward();
  all->m_rewards = GetRewardForCompletingAllGoals(*item);
  return all;
}

std::optional<RewardGroup> GoalPoolSet::GetRewardForCompletingAllGoals(const GoalPoolSetItem& item) const {
  // The factors multiply: 1.5 for the group and 2 for the level make it three times the reward.
  // Without a group the factor is 1. The group's factor is the one for place 0.
  const auto scalar = GoalSegmentedScalar::Find(m_game, item.GetLastGoalSegmentedScalar());
  const auto levels = m_game.m_scaleSets->GetSafeScaleSet(m_referenceData->levelScaleSet);
  return m_game.m_rewardGroups->GetScaled(m_referenceData->rewardForCompletingAllGoals,
                                          (scalar ? scalar->GetScalarsForGoalIndex(0).rewardsScalar : 1) *
                                              levels.GetScalarForBoundsValue(item.GetLastUserLevel(), 1));
}

std::optional<GoalPoolSet::FinalizedRewards> GoalPoolSet::GrantAllGoalsCompleteReward(GoalPoolSetItem& item) {
  const auto goals = GetOpenGoals(true);
  const auto reward = GetRewardForCompletingAllGoals(item);
  // all_of is true for an empty list, so a set without goals has to be ruled out separately.
  const bool isComplete = !goals.empty() && std::ranges::all_of(goals, [](auto& goal) { return goal->IsComplete(); });
  if (!isComplete || !reward || item.HasRedeemedAllGoalsReward()) return {};
  // Marked before it is paid, so a call that comes during the payment already finds it redeemed.
  item.SetRedeemedAllGoalsReward();
  return m_game.Transaction(*reward, GetReference(), "goal");
}

// ---------- another goal in a goal's place

bool GoalPoolSet::IsGoalRefreshable(const std::string& goalReference) const {
  // The new goal must be able to come before the cycle ends: with a wait of 3600 seconds and 1800
  // left, the swap is refused. A negative wait rules it out altogether.
  const int secondsLeft = VexoMath::ToInt((GetEndTime() - m_game.GetCurrentTime()).TotalSeconds());
  const int wait = m_referenceData->timeToRefresh;
  const auto pool = std::ranges::find_if(m_goalPools, [&](auto& pool) { return pool.ContainsGoal(goalReference); });
  return m_referenceData->canRefreshGoals && wait >= 0 && secondsLeft >= wait && pool != m_goalPools.end() &&
         pool->CanRefreshGoal(goalReference);
}

void GoalPoolSet::RefreshGoal(const std::string& goalReference) {
  if (!IsGoalRefreshable(goalReference)) return;
  const int end = VexoMath::Sum(m_game.GetTime(), m_referenceData->timeToRefresh);
  for (auto& pool : m_goalPools) pool.StartRefreshingGoal(goalReference, end);
  SaveGoals();
}

// ---------- goals that follow each other

int GoalPoolSet::GetCurrentSequentialIndex() const {
  // The -1 is no place in a pool, so GetCurrentSequentialGoal gives none for sets whose goals are
  // open at once.
  const auto item = IsSequential() ? GetInventoryItem() : nullptr;
  return item ? item->GetSequentialGoalIndex() : -1;
}

GoalPoolSet::GoalPtr GoalPoolSet::GetCurrentSequentialGoal() const {
  return m_goalPools.empty() ? nullptr : m_goalPools.front().GetGoal(GetCurrentSequentialIndex());
}

GoalPoolSet::GoalList GoalPoolSet::GetAllSequentialGoals() const {
  return IsSequential() && !m_goalPools.empty() ? m_goalPools.front().GetActiveGoals(true) : GoalList();
}
