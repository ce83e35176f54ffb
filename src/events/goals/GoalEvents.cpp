#include "events/goals/GoalEvents.h"

#include "core/CasualGame.h"

std::vector<std::shared_ptr<Goal>> GoalEvent::GetOrderedGoals() const {
  const auto* goals = m_findGoals();
  return goals ? goals->GetAllSequentialGoals() : std::vector<std::shared_ptr<Goal>>();
}

std::shared_ptr<Goal> GoalEvent::GetCurrentGoal() const {
  const auto* goals = m_findGoals();
  return goals ? goals->GetCurrentSequentialGoal() : nullptr;
}

int GoalEvent::GetCurrentGoalIndex() const {
  const auto* goals = m_findGoals();
  return goals ? goals->GetCurrentSequentialIndex() : -1;
}

int GoalEvent::GetIndexForGoal(const std::string& goalReference) const {
  const auto goals = GetOrderedGoals();
  const auto found = std::ranges::find(goals, goalReference, [](auto& goal) { return goal->GetReference(); });
  return found == goals.end() ? -1 : int(found - goals.begin());
}

float GoalEvent::GetCurrentGoalProgress() const {
  const auto current = GetCurrentGoal();
  return current ? current->GetCompletionPercentage() : 0;
}

int GoalEvent::GetCompletedGoals() const {
  const auto goals = GetOrderedGoals();
  return int(std::ranges::count_if(goals, [](auto& goal) { return goal->IsComplete() && goal->m_isRedeemed; }));
}

float GoalEvent::GetTotalProgressPercentage() const {
  const auto* goals = m_findGoals();
  return goals ? goals->GetTotalProgressPercentage() : 0;
}

bool GoalEvent::HasUnclaimedGoal() const {
  const auto current = GetCurrentGoal();
  return current && current->IsUnclaimed();
}

std::optional<GoalEvent::FinalizedRewards> GoalEvent::RedeemCurrentGoal() {
  const auto current = GetCurrentGoal();
  if (!current) return {};
  const auto share = [this] { return float(GetCompletedGoals()) / float(GetTotalGoals()); };
  const float before = share();
  auto rewards = m_findGoals()->RedeemGoal(current->GetReference());
  if (rewards && OnProgress) OnProgress(before, share());
  return rewards;
}

// A ticket only makes longer what runs anyway: with another beginning, its goals would begin anew. So they would if the
// ticket ended while the event runs by itself, which it may have opened early: then it lasts as long as the event.
void GoalEvent::SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension) {
  auto& schedule = GetSchedule();
  if (const auto running = schedule.GetTimeSlotForDateTime(startTime)) {
    startTime = running->m_startTimestamp;
    endTime = std::max(endTime, running->m_endTimestamp);
  } else if (const auto next = schedule.GetTimeSlotForDateTime(endTime); next && next->m_startTimestamp < endTime) {
    endTime = next->m_endTimestamp;
    m_game.m_eventTickets->Prolong(kRecordName<RDGoalEvent>, m_reference, endTime);
  }
  GameEvent::SetTemporarySchedule(startTime, endTime, allowExtension);
}

// ---------- all of them

// Goals count from the first round on, also when nobody has looked at their event.
void GoalEvents::Update(float deltaTime) {
  if (!m_game.IsGameReady() || (m_secondsUntilCheck -= deltaTime) > 0) return;
  m_secondsUntilCheck = 1;
  GetEvents();
}

// With its ticket: without it, the set might take the event for a new one.
std::shared_ptr<GoalEvent> GoalEvents::Get(const std::string& reference) {
  auto event = EventDepotController::Get(reference);
  if (event) ConnectPoolSet(event);
  return event;
}

std::shared_ptr<GoalEvent> GoalEvents::Create(const std::string& reference) {
  auto event = EventDepotController::Create(reference);
  if (!event) return nullptr;
  event->OnProgress = [this](float before, float now) {
    if (OnProgress) OnProgress(before, now);
  };
  auto& record = *event->m_goalEventData;
  if (const auto set = m_goalPoolSets.Get(record.connectedGoalPoolSet)) {
    event->m_findGoals = [set = set.get()] { return set; };
  } else if (record.connectedGoalPoolSet.empty() && !record.connectedGoalSets.empty() && m_findGoalSet) {
    event->m_findGoals = [this, &event = *event, &record] {
      return m_findGoalSet(record.connectedGoalSets.front(), event.GetSchedule(), record.scaleByDuration,
                           TellOf(record.displayName));
    };
  }
  return event;
}

GoalChain::GoalCompleteDelegate GoalEvents::TellOf(const std::string& eventName) const {
  return [showNotice = m_goalPoolSets.ShowNotice, eventName](const Goal&, const std::string& occasion) {
    showNotice({.title = {"goal_event_goal_complete_toaster_title", "Goal Event"},
                .name = eventName,
                .text = {"goal_event_goal_complete_toaster_text",
                         "You have finished goal for event! Head to the event screen to claim your prize."},
                .key = occasion});
  };
}

// Of events that share a set, the one that runs leads through it. The set keeps the event as long as it does.
void GoalEvents::ConnectPoolSet(const std::shared_ptr<GoalEvent>& event) {
  const auto set = m_goalPoolSets.Get(event->GetGoalPoolSet());
  if (!set) return;
  auto& leader = m_leaders[set->GetReference()];
  if (leader && (leader == event || leader->IsResourceActive() || !event->IsResourceActive())) return;
  leader = event;
  set->SetGoalCompletedListener(TellOf(event->m_goalEventData->displayName));
  set->SetSchedule({event, &event->GetSchedule()});
}

std::shared_ptr<GoalEvent> GoalEvents::GetEventOf(const GoalPoolSet& set) {
  for (auto& event : GetActiveEvents())
    if (event->GetGoalPoolSet() == set.GetReference()) return event;
  return nullptr;
}

std::shared_ptr<GoalEvent> GoalEvents::GetUnclaimedGoalEvent() {
  for (auto& event : GetActiveEvents())
    if (event->HasUnclaimedGoal()) return event;
  return nullptr;
}
