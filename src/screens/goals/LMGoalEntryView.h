// A goal: what it brings, what to do, and how far it has come or the button that collects it.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "events/goals/GoalPoolSet.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class GoalsViewController;

struct ShownGoal {
  std::shared_ptr<const Goal> goal;
  GoalLength length = GoalLength::Invalid;
  engine::DateTime endTime;
  std::function<std::optional<GoalChain::FinalizedRewards>()> redeem;
};

class LMGoalEntryView : public engine::Component {
  COMPONENT(LMGoalEntryView, engine::Component)
  HANDLERS(LMGoalEntryView, OnCollectPressed)
 public:
  void Setup(const ShownGoal& goal, GoalsViewController& controller);
  void OnCollectPressed();
  const Goal& GetGoal() const { return *m_goal.goal; }

 private:
  engine::Linked<LMText> m_GoalName;
  engine::Handle<LMText> m_GoalDescription, m_ProgressText;
  engine::Handle<engine::Slider> m_ProgressFill;
  engine::Linked<engine::Image> m_RewardIcon;
  engine::Linked<LMText> m_RewardQuantity;
  engine::Handle<engine::Selectable> m_CollectButton;  // of a finished goal
  ShownGoal m_goal;
  engine::Handle<GoalsViewController> m_goalsViewController;
};
