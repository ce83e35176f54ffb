#include "screens/goals/LMGoalListView.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "screens/goals/GoalsViewController.h"

COMPONENT_FIELDS(LMGoalListView, m_list, m_TimerText, m_rows, m_allCollected, m_GoalEntryTemplate,
                 m_CompleteEntryTemplate, m_AllGoalsEntryTemplate)

void LMGoalListView::RefreshGoals(const std::vector<ShownGoal>& goals) {
  for (auto* entry : m_rows->GetAllInChildren<LMGoalEntryView>()) entry->GetObject().Destroy();
  m_allCollected->SetActive(true);
  for (auto& goal : goals) {
    if (goal.goal->m_isRedeemed) continue;
    m_allCollected->SetActive(false);
    auto& looks = goal.goal->IsComplete()                                  ? m_CompleteEntryTemplate
                  : goal.goal->m_goalData->descriptionFormatString.empty() ? m_AllGoalsEntryTemplate
                                                                           : m_GoalEntryTemplate;
    engine::Object::Copy(*looks, m_rows.Get())->Get<LMGoalEntryView>()->Setup(goal, *m_goalsViewController);
  }
  BringFinishedIntoView();
  m_countDownTimer.reset();
  if (goals.empty()) return;
  m_endTime = goals.front().endTime;
  m_countDownTimer.emplace(m_endTime, CasualGame::Get()->m_time);
}

bool LMGoalListView::Has(const std::string& goal) const {
  return std::ranges::any_of(m_rows->GetAllInChildren<LMGoalEntryView>(),
                             [&](auto* entry) { return entry->GetGoal().GetReference() == goal; });
}

// The first goal that can be collected, or the player would look for its button. Rows have no places while they are
// off.
void LMGoalListView::BringFinishedIntoView() {
  if (!m_rows->IsRunning()) return;
  const auto entries = m_rows->GetAllInChildren<LMGoalEntryView>();
  const auto finished = std::ranges::find_if(entries, [](auto* entry) { return entry->GetGoal().IsUnclaimed(); });
  if (finished != entries.end()) m_list->BringIntoView((*finished)->GetObject());
}

void LMGoalListView::OnShow(Done onShowComplete) {
  CasualView::OnShow(std::move(onShowComplete));
  BringFinishedIntoView();
}

void LMGoalListView::OnFrame(float) {
  if (!m_countDownTimer) return;
  m_TimerText->ShowWords(m_countDownTimer->GetTimerString());
  // They count until the last second is over.
  if (CasualGame::Get()->m_time->UtcNow() > m_endTime) m_goalsViewController->RefreshGoalData();
}
