#include "screens/collection/LMCollectionPathPrize.h"

#include "core/CasualGame.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(LMCollectionPathPrizeVisual, m_PrizeVisual, m_PrizeText, m_Line, m_LineLight, m_Animator)
COMPONENT_FIELDS(LMCollectionPathPrizeSetVisual, m_Prizes)

void LMCollectionPathPrizeVisual::SetPrizeData(const Reward& reward) {
  ShowReward(m_PrizeVisual, *m_PrizeText, reward.ItemName, reward.GetQuantity());
}

void LMCollectionPathPrizeVisual::SetProgress(float progress) {
  for (auto& line : {m_Line, m_LineLight}) line->SetVisibleFraction(progress);
  if (std::exchange(m_isLocked, progress < 1) != (progress < 1)) UpdateVisibility();
}

void LMCollectionPathPrizeVisual::UpdateVisibility() { m_Animator->SetBool("IsVisible", !m_isLocked); }

void LMCollectionPathPrizeSetVisual::ConnectLineToStart(engine::Vec3 place) {
  auto& line = m_Prizes.front()->GetLine();
  line.GetLinePositions().front()->SetPosition(place);
  line.AdjustedLine(0);
}
