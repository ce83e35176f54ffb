#include "screens/fiftyfifty/FiftyFiftyViewController.h"

COMPONENT_FIELDS(FiftyFiftyViewController, m_fiftyfiftyView)

void FiftyFiftyViewController::OnGameCreated(BonusRoundLogic& logic) {
  m_fiftyfiftyView->Setup(logic);
  LMBonusRoundViewController::OnGameCreated(logic);
}

void FiftyFiftyViewController::OnRoundEnded(int, const BonusWin& win) {
  m_fiftyfiftyView->OnRoundEnded(win.m_win, win.m_value);
}
