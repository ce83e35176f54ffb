#include "screens/prizewheel/PrizeWheelViewController.h"

COMPONENT_FIELDS(PrizeWheelViewController, m_prizeWheelView)

void PrizeWheelViewController::OnGameCreated(BonusRoundLogic& logic) {
  auto prizes = logic.GetConfig().m_values;
  for (auto& prize : prizes) prize.m_fValue *= logic.GetItemSpecificMultiplier(prize.m_sItemRef);
  m_prizeWheelView->Setup(logic, prizes);
  LMBonusRoundViewController::OnGameCreated(logic);
}

void PrizeWheelViewController::OnRoundEnded(int, const BonusWin& win) {
  m_prizeWheelView->OnRoundEnded(Logic().GetItemSpecificMultiplier(win.m_item) * win.m_value, win.m_item);
}
