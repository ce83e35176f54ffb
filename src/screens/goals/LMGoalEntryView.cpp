#include "screens/goals/LMGoalEntryView.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "core/TemplateText.h"
#include "screens/goals/GoalsViewController.h"
#include "ui/texts/Localizations.h"
#include "ui/texts/TextHelper.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LMGoalEntryView, m_GoalName, m_GoalDescription, m_ProgressText, m_ProgressFill, m_RewardIcon,
                 m_RewardQuantity, m_CollectButton)

void LMGoalEntryView::Setup(const ShownGoal& shown, GoalsViewController& controller) {
  m_goal = shown;
  m_goalsViewController = &controller;
  const Goal& goal = *shown.goal;
  const std::string required = TextHelper::AddThousandsSeperators(goal.m_requiredProgress);
  m_GoalName->SetText(goal.m_goalData->displayName, true);
  if (m_GoalDescription) {
    auto& format = goal.m_goalData->descriptionFormatString;
    const std::string text = CasualGame::Get()->m_localization->TranslateString(format, format);
    m_GoalDescription->ShowWords(
        FillTemplate(text, {required, goal.m_requiredProgress == 1 ? "" : "s", ""}).value_or(text));
  }
  if (m_ProgressText)
    m_ProgressText->ShowWords(
        fmt::format("{}/{}", TextHelper::AddThousandsSeperators(goal.GetClampedProgress()), required));
  if (m_ProgressFill) m_ProgressFill->SetValue(goal.GetCompletionPercentage());

  const bool hasReward = goal.m_rewards && !goal.m_rewards->Rewards.empty();
  m_RewardIcon->GetObject().SetActive(hasReward);
  m_RewardQuantity->GetObject().SetActive(hasReward);
  if (!hasReward) return;
  const Reward& reward = goal.m_rewards->Rewards.front();
  ShowReward(m_RewardIcon, *m_RewardQuantity, reward.ItemName, reward.GetQuantity());
}

void LMGoalEntryView::OnCollectPressed() {
  if (!m_goal.goal->IsUnclaimed()) return;
  m_CollectButton->SetInteractable(false);
  if (m_goalsViewController->RedeemGoal(m_goal)) return;
  if (m_CollectButton) m_CollectButton->SetInteractable(true);  // the list was filled anew if there was nothing to pay
}
