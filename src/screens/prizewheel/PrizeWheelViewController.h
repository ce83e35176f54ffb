#pragma once
#include "screens/bonus/LMBonusRoundViewController.h"
#include "screens/prizewheel/LMPrizeWheelView.h"

class PrizeWheelViewController : public LMBonusRoundViewController {
  COMPONENT(PrizeWheelViewController, LMBonusRoundViewController)
 public:
  void OnGameCreated(BonusRoundLogic& logic) override;
  void OnRoundEnded(int round, const BonusWin& win) override;

 private:
  engine::Linked<LMPrizeWheelView> m_prizeWheelView;
};
