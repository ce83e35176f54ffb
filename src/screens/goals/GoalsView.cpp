#include "screens/goals/GoalsView.h"

#include "screens/goals/GoalsViewController.h"

COMPONENT_FIELDS(GoalsView, m_dailyTab, m_weeklyTab, m_DailyGoalsView, m_WeeklyGoalsView, m_DailyNotification,
                 m_WeeklyNotification, m_tabBar, m_nothingToDo)

std::array<GoalsView::Page, 2> GoalsView::GetPages() const {
  return {Page{"Daily", GoalLength::Daily, m_DailyGoalsView.Get(), m_dailyTab.Get(), m_DailyNotification.Get()},
          Page{"Weekly", GoalLength::Weekly, m_WeeklyGoalsView.Get(), m_weeklyTab.Get(), m_WeeklyNotification.Get()}};
}

void GoalsView::Setup(GoalsViewController& controller) {
  for (auto& page : GetPages()) {
    page.list->Initialize(&controller, nullptr, true);
    page.list->Setup(controller);
    page.tab->GetObject().SetActive(false);
  }
}

void GoalsView::RefreshGoalData(const std::vector<ShownGoal>& goals) {
  for (auto& page : GetPages()) {
    auto shown = goals;
    std::erase_if(shown, [&](auto& goal) { return goal.length != page.length; });
    page.list->RefreshGoals(shown);
    const auto ready = std::ranges::count_if(shown, [](auto& goal) { return goal.goal->IsUnclaimed(); });
    page.badge->SetBadge(ready > 0, std::to_string(std::max<long>(1, ready)));
    if (!shown.empty()) RegisterPanel(page.name, page.list, page.tab, GetActivePanelName().empty());
  }
  const bool hasGoals = !GetActivePanelName().empty();
  m_tabBar->SetActive(hasGoals);
  m_nothingToDo->SetActive(!hasGoals);
}

void GoalsView::ShowPageOf(const std::string& goal) {
  for (auto& page : GetPages())
    if (page.list->Has(goal)) return SwitchPanel(page.name);
}
