#include "screens/goals/LMGoalListView.h"

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "screens/goals/GoalsViewController.h"

COMPONENT_FIELDS(LMGoalListView, m_TimerText, m_rows, m_allCollected, m_GoalEntryTemplate, m_CompleteEntryTemplate,
                 m_AllGoalsEntryTemplate)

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
  m_countDownTimer.reset();
  if (goals.empty()) return;
  m_endTime = goals.front().endTime;
  m_countDownTimer.emplace(m_endTime, CasualGame::Get()->m_time);
}

void LMGoalListView::OnFrame(float) {
  if (!m_countDownTimer) return;
  m_TimerText->ShowWords(m_countDownTimer->GetTimerString());
  // They count until the last second is over.
  if (CasualGame::Get()->m_time->UtcNow() > m_endTime) m_goalsViewController->RefreshGoalData();
}
