/*
 * Keeps the goal sets that are running, passes signals to their current goals and fetches progress
 * back from the scoreboards. Fresh tables decide which records can be used; sets with a schedule
 * of their own are added by RefreshGoalSets, those of an event when GetGoalSet asks for them. Add
 * keeps a set only if its goals could be loaded, so the other methods can rely on a current goal.
 * SignalBroadcasted posts what was counted, and QueryGoalData reads the scores into the goals.
 */
#include "events/goalsets/GoalsController.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/EventRecords.h"
#include "analytics/records/ReportRecords.h"
#include "competition/scoreboards/ScoreboardController.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/gates/LevelGates.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "events/goals/GoalEvents.h"
#include "refdata/Features.h"

static constexpr const char* LAST_ALL_TIME_GOAL = "most_recent_all_time_goal";

GoalsController::GoalsController(CasualGame& game, CasualDataStoreController* dataStoreController)
    : DepotController(dataStoreController, kRecordName<RDGoalSet>), m_game(game) {
  // Signals that come before the first tables are dropped, since there are no records yet.
  m_game.m_signalsAndStorageController->RegisterListener(this);
}

// ---------- which sets there are

void GoalsController::OnFreshTables() {
  // Sets are dropped even when the feature is off, so nothing built from older tables goes on
  // counting. Pointers that GetGoalSet gave out end here too.
  m_goalSets.clear();
  m_records.clear();
  m_lastGoalProgressUpdateTime = 0;
  m_bEnabled = m_game.m_features->GetValue("goals_system");
  if (!m_bEnabled) return;
  m_goalsMetaData = m_game.m_inventory->GetItem<MetadataItem>("goals_metadata");
  RefreshGoalSets();
}

void GoalsController::RefreshGoalSets() {
  m_records = Data().GoalSets()->GetDocuments();
  std::erase_if(m_records, [this](auto& record) { return !IsUsable(*record); });
  // One clash turns off everything: without records, the next step removes the running sets as
  // well.
  if (ShareItem(m_records)) m_records.clear();
  std::erase_if(m_goalSets, [this](auto& set) {
    return !set->IsActive() ||
           std::ranges::find(m_records, set->m_goalSetData->reference, &RDGoalSet::reference) == m_records.end();
  });
  for (auto& record : m_records) {
    const auto timer = GoalSetTimer::Of(*record);
    if (auto* set = Find(record->reference)) {
      // This moves a running set into its next cycle. If that can't be done yet, the set keeps the
      // goals it has.
      set->LoadGoals();
    } else if (timer) {
      // A record without a timer is left for GetGoalSet, where the event's schedule gives the
      // time.
      Add(record, *timer);
    }
  }
}

bool GoalsController::IsUsable(const RDGoalSet& record) const {
  const auto complain = [&](const std::string& why) {
    engine::LogError("GoalSet {} cannot be used, because {}", record.reference, why);
    return false;
  };
  // MakeGoal reads the record of each goal and divides by their number, so a set with a missing
  // goal or with none must not get that far.
  if (!Data().GoalSetItems()->Get(record.goalSetItem))
    return complain("linked GoalSetItem " + record.goalSetItem + " is not valid!");
  if (record.goals.empty()) return complain("it has no goals data.");
  if (std::ranges::any_of(record.goals, [this](auto& goal) { return !Data().Goals()->Get(goal); }))
    return complain("it has goals whose data does not exist.");
  return true;
}

// Two sets would write over each other's place.
bool GoalsController::ShareItem(const std::vector<Record>& records) const {
  std::map<std::string, std::string> sets;  // by their item
  for (auto& record : records) {
    const auto timer = GoalSetTimer::Of(*record);
    // Only sets that run now can clash. Those timed by an event are checked in GetGoalSet.
    if (!timer || !timer->IsActive(m_game.GetCurrentTime())) continue;
    // An item that is already taken keeps its first entry, so the message can name both sets.
    const auto [set, isFirst] = sets.emplace(record->goalSetItem, record->reference);
    if (isFirst) continue;
    engine::LogError("All Goals Disabled!\nGoalSetItem {} duplicated between two GoalSets, {} and {}",
                     record->goalSetItem, record->reference, set->second);
    return true;
  }
  return false;
}

GoalSet* GoalsController::Find(const std::string& reference) const {
  // The list owns the sets through pointers, so a set that was found stays where it is when the
  // list grows, until it is removed.
  const auto found =
      std::ranges::find_if(m_goalSets, [&](auto& set) { return set->m_goalSetData->reference == reference; });
  return found == m_goalSets.end() ? nullptr : found->get();
}

GoalSet* GoalsController::Add(Record record, const GoalSetTimer& timer, bool scaleByDuration) {
  auto set = std::make_unique<GoalSet>(m_game, std::move(record), timer, scaleByDuration);
  if (!set->IsActive()) return nullptr;
  // The set joins the list before its goals are loaded, because a new cycle raises a transaction
  // and whoever hears of it may look for the set.
  GoalSet* const added = m_goalSets.emplace_back(std::move(set)).get();
  if (added->LoadGoals()) return added;
  // LoadGoals fails before it tells anybody, so the last set is still the one just added.
  m_goalSets.pop_back();
  return nullptr;
}

GoalSet* GoalsController::GetGoalSet(const std::string& reference, EventSchedule& schedule, bool scaleByDuration,
                                     const GoalSet::GoalCompleteDelegate& onCompleted) {
  const auto record = std::ranges::find(m_records, reference, &RDGoalSet::reference);
  if (record == m_records.end() || !schedule.IsActive()) return nullptr;
  // Sets that are over go first, which frees their items for the set asked for.
  std::erase_if(m_goalSets, [](auto& set) { return !set->IsActive(); });
  GoalSet* set = Find(reference);
  // This is also false when the set itself is there already, but then nothing needs to be added.
  const bool isItemFree = std::ranges::none_of(
      m_goalSets, [&](auto& other) { return other->m_goalSetData->goalSetItem == (*record)->goalSetItem; });
  if (!set && isItemFree) set = Add(*record, {schedule.StartTime(), schedule.EndTime()}, scaleByDuration);
  // The first callback stays, whatever later calls bring.
  if (set && !set->m_onCompleted) set->m_onCompleted = onCompleted;
  return set;
}

// ---------- what they count

std::vector<BatchableOperation> GoalsController::SignalBroadcasted(const Signal& signal) {
  if (m_records.empty() || !m_game.m_levelGates->IsUnlocked("goals")) return {};
  // Meanwhile an event may have begun, which takes its set when it is asked for a goal, or a new day.
  for (auto& event : m_game.m_goalEvents->GetActiveEvents()) event->GetCurrentGoal();
  // Going by index, with the size read anew each time, keeps the loop valid when a set is added
  // meanwhile.
  for (std::size_t i = 0; i < m_goalSets.size(); ++i) m_goalSets[i]->LoadGoals();  // what begins may raise signals

  for (auto& set : m_goalSets) {
    const auto goal = set->GetCurrentSequentialGoal();
    // A complete goal takes nothing more, and the next one starts to count only when this one has
    // been redeemed.
    const int amount = goal->IsComplete() || !set->IsActive() ? 0 : goal->ProcessSignal(signal);
    if (amount == 0) continue;
    // With a progress of 8 out of 10, an amount of 2 reports the goal as earned.
    if (VexoMath::Sum(goal->m_progress, amount) >= goal->m_requiredProgress) {
      m_game.m_tallixController->LogGenericEvent(
          "goal_earned", "goal", CLogGoalComplete(goal->GetReference(), m_game.m_inventory->GetUserLevel()));
      if (set->m_onCompleted) set->m_onCompleted(*goal, set->GetScoreboardDefinition().name);
    }
    // The board gets only what this signal added, not the total.
    m_game.m_scoreboards->PostEvent({set->GetScoreboardDefinition()}, m_game.GetUserID(),
                                    m_game.GetScoreboardUserData(), amount,
                                    engine::Bind(this, [this](bool success, auto&) {
                                      if (success) m_lastGoalProgressUpdateTime = m_game.GetTime();
                                    }));
  }
  return {};
}

void GoalsController::QueryGoalData(std::function<void(bool success)> onComplete) {
  if (!m_bEnabled) return onComplete(false);
  // Refreshing first makes sure that the boards asked for belong to the present cycles.
  RefreshGoalSets();
  ScoreboardController::Definitions boards;
  std::map<std::string, GoalSet::GoalPtr> goals;  // by the name of their board
  for (auto& set : m_goalSets)
    if (const auto goal = set->GetCurrentSequentialGoal(); !goal->m_isRedeemed)
      goals[boards.emplace_back(set->GetScoreboardDefinition()).name] = goal;
  // With no goal left to ask about, there is nothing to query, which counts as success.
  if (boards.empty()) return onComplete(true);
  // The callback shares ownership of the goals, so they outlive a refresh that happens before the
  // answer. Scores find their goal by the name of the board.
  m_game.m_scoreboards->QueryScoreboards(
      boards, {m_game.GetUserID()}, {},
      [goals, onComplete](bool success, const ScoreboardScoreQueryResponse& response) {
        // Only one user was asked for, so the first entry holds all the scores. A board without an
        // entry for the player leaves the goal's progress as it was.
        if (success)
          for (auto& scores : response.entityResults->begin()->second) {
            if (!scores.leaderboard) {
              engine::LogWarning("Warning leaderboard not populated for uh.. one of the goals.");
            } else if (const auto goal = goals.find(scores.leaderboard->name);
                       goal != goals.end() && scores.selfEntity.entityId) {
              goal->second->m_progress = VexoMath::ToInt(scores.selfEntity.score);
            }
          }
        onComplete(success);
      });
}

// ---------- what they tell

std::vector<GoalSet*> GoalsController::GetActiveGoalSets() const {
  std::vector<GoalSet*> active;
  for (auto& set : m_goalSets)
    if (set->IsActive() && set->ArePreconditionsSatisfied()) active.push_back(set.get());
  return active;
}

std::vector<GoalSet*> GoalsController::GetReadyForRedemptionGoalSets() const {
  std::vector<GoalSet*> ready;
  // Segments aren't asked here, so a goal that is done can still be claimed when the player no
  // longer belongs to them.
  for (auto& set : m_goalSets)
    if (set->IsValidForRedemption()) ready.push_back(set.get());
  return ready;
}

int GoalsController::GetTotalUnclaimedGoals() const {
  const auto ready = GetReadyForRedemptionGoalSets();
  return int(std::ranges::count_if(ready, [](auto* set) { return !set->m_goalSetData->hidden; }));
}

static void AddUpToCurrentGoal(GoalSet::GoalList& goals, const GoalSet& set) {
  const auto all = set.GetAllSequentialGoals();
  // At index 2 this adds goals 2, 1 and 0; those still to come are left out.
  for (int i = set.GetCurrentSequentialIndex(); i >= 0; --i) goals.push_back(all[std::size_t(i)]);
}

GoalSet::GoalList GoalsController::GetActiveGoals() const {
  GoalSet::GoalList goals;
  for (auto* set : GetActiveGoalSets()) AddUpToCurrentGoal(goals, *set);
  return goals;
}

GoalSet::GoalList GoalsController::GetActiveAllTimeGoals() const {
  GoalSet::GoalList goals;
  for (auto* set : GetActiveGoalSets())
    if (set->m_goalSetData->scheduleType == GoalSetScheduleType::AllTime) AddUpToCurrentGoal(goals, *set);
  return goals;
}

GoalSet::GoalPtr GoalsController::GetActiveGoal(const std::string& reference) const {
  // A looping set has the same goal once for each pass. The latest pass comes first in the list,
  // so its goal is the one found.
  for (auto& goal : GetActiveGoals())
    if (goal->GetReference() == reference) return goal;
  return nullptr;
}

GoalSet::GoalList GoalsController::GetCompleteUnredeemedGoals() const {
  GoalSet::GoalList goals;
  for (auto* set : GetReadyForRedemptionGoalSets()) goals.push_back(set->GetCurrentSequentialGoal());
  return goals;
}

std::string GoalsController::GetLastAchievementCompleted() const {
  return m_bEnabled && m_goalsMetaData ? m_goalsMetaData->GetTraitString(LAST_ALL_TIME_GOAL) : "";
}

void GoalsController::OnGoalRedeemed(const GoalSet& goalSet, const Goal& goal) {
  const std::string& name = goal.m_goalData->displayName;
  // RedeemGoal calls this before the rewards are paid. Only sets that aren't renewed leave the
  // name in the metadata, while the analytics hear of each goal.
  if (m_goalsMetaData && goalSet.m_goalSetData->scheduleType == GoalSetScheduleType::AllTime)
    m_goalsMetaData->SetTraitValue(LAST_ALL_TIME_GOAL, name);
  m_game.m_tallixController->LogGenericEvent("goals", "most_recent_achievement", CLogStringData("name", name));
}
