#include "events/goals/GoalEvents.h"

#include "core/CasualGame.h"

void GoalEvent::Connect(const std::shared_ptr<GoalEvent>& event, GoalPoolSets& goalPoolSets) {
  auto& record = *event->m_goalEventData;
  const auto set = goalPoolSets.Get(record.connectedGoalPoolSet);
  if (!set) return;
  event->m_goalPoolSet = set.get();
  set->SetGoalCompletedListener([showNotice = goalPoolSets.ShowNotice, name = record.displayName](const Goal& goal) {
    showNotice({.title = {"goal_event_goal_complete_toaster_title", "Goal Event"},
                .name = name,
                .text = {"goal_event_goal_complete_toaster_text",
                         "You have finished goal for event! Head to the event screen to claim your prize."},
                .key = goal.GetReference()});
  });
  set->SetSchedule({event, &event->GetSchedule()});
}

std::vector<std::shared_ptr<Goal>> GoalEvent::GetOrderedGoals() const {
  return m_goalPoolSet ? m_goalPoolSet->GetAllSequentialGoals() : std::vector<std::shared_ptr<Goal>>();
}

int GoalEvent::GetCompletedGoals() const {
  const auto goals = GetOrderedGoals();
  return int(std::ranges::count_if(goals, [](auto& goal) { return goal->IsComplete() && goal->m_isRedeemed; }));
}

float GoalEvent::GetTotalProgressPercentage() const {
  const int total = GetTotalGoals();
  return total == 0 ? 0 : float(m_goalPoolSet->GetCurrentSequentialIndex()) / float(total);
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
  auto rewards = m_goalPoolSet->RedeemGoal(current->GetReference());
  if (rewards && OnProgress) OnProgress(before, share());
  return rewards;
}

// Goals count from the first round on, also when nobody has looked at their event.
void GoalEvents::Update(float) {
  if (m_isConnected || !CasualGame::Get()->IsGameReady()) return;
  m_isConnected = true;
  GetEvents();
}

std::shared_ptr<GoalEvent> GoalEvents::Create(const std::string& reference) {
  auto event = EventDepotController::Create(reference);
  if (!event) return nullptr;
  GoalEvent::Connect(event, m_goalPoolSets);
  event->OnProgress = [this](float before, float now) {
    if (OnProgress) OnProgress(before, now);
  };
  return event;
}

std::shared_ptr<GoalEvent> GoalEvents::GetUnclaimedGoalEvent() {
  for (auto& event : GetActiveEvents())
    if (event->HasUnclaimedGoal()) return event;
  return nullptr;
}
