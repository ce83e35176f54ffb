#include "screens/collection/RewardTab.h"

#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(RewardTab, m_tierLine, m_rewardText, m_rewardImage, m_completeImage)

void RewardTab::Setup(const Reward& prize, float prizeScale) {
  ShowReward(m_rewardImage, *m_rewardText, prize.ItemName, prize.GetQuantity());
  m_rewardImage->GetObject().SetScale({prizeScale, prizeScale, prizeScale});
}

void RewardTab::Complete() {
  if (m_completeImage->IsActive()) return;
  m_completeImage->SetActive(true);
  m_rewardImage->GetObject().SetActive(false);
  m_rewardText->SetText("COMPLETED", true);
  if (m_tierLine) m_tierLine->SetActive(false);
}
