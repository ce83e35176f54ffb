#pragma once
#include "screens/goals/LMGoalListView.h"
#include "ui/views/CasualTabbedView.h"
#include "ui/widgets/LMBadge.h"
#include "ui/widgets/LMButton.h"

class GoalsView : public CasualTabbedView<LMTabButton> {
  COMPONENT(GoalsView, CasualView)
  HANDLERS(GoalsView, OnDailyTabClicked, OnWeeklyTabClicked)
 public:
  void Setup(GoalsViewController& controller);
  void RefreshGoalData(const std::vector<ShownGoal>& goals);
  void ShowPageOf(const std::string& goal);
  void OnDailyTabClicked() { SwitchPanel("Daily"); }
  void OnWeeklyTabClicked() { SwitchPanel("Weekly"); }

 private:
  struct Page {
    const char* name;
    GoalLength length;
    LMGoalListView* list;
    LMTabButton* tab;
    LMBadge* badge;
  };
  std::array<Page, 2> GetPages() const;

  engine::Linked<LMTabButton> m_dailyTab, m_weeklyTab;
  engine::Linked<LMGoalListView> m_DailyGoalsView, m_WeeklyGoalsView;
  engine::Linked<LMBadge> m_DailyNotification, m_WeeklyNotification;  // how many wait to be collected
  engine::Linked<engine::Object> m_tabBar, m_nothingToDo;             // one or the other
};
