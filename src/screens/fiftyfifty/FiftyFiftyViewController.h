#pragma once
#include "screens/bonus/LMBonusRoundViewController.h"
#include "screens/fiftyfifty/LMFiftyFiftyView.h"

class FiftyFiftyViewController : public LMBonusRoundViewController {
  COMPONENT(FiftyFiftyViewController, LMBonusRoundViewController)
 public:
  void OnGameCreated(BonusRoundLogic& logic) override;
  void OnRoundEnded(int round, const BonusWin& win) override;

 private:
  engine::Linked<LMFiftyFiftyView> m_fiftyfiftyView;
};
