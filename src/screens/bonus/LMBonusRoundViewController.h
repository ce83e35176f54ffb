#pragma once
#include "bingo/bonus/BonusRoundLogic.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/topbar/HUDMenuView.h"

class LMBonusRoundViewController : public LMCasualViewController {
  COMPONENT(LMBonusRoundViewController, LMCasualViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  virtual void OnGameCreated(BonusRoundLogic& logic);  // shows the game's screen
  virtual void OnRoundEnded(int round, const BonusWin& win) = 0;
  void PresentationFinished();                                     // the player has seen all that was won
  void SetPreviousViewBackground(engine::Sprite sprite) override;  // gives way to the fair, and comes back at the end
  engine::Sprite GetPreviousBackground() const;

 protected:
  BonusRoundLogic& Logic() const { return *m_logic; }

 private:
  engine::Linked<CasualView> m_gameView;
  engine::Handle<HUDMenuView> m_HUDMenuView;
  BonusRoundLogic* m_logic = nullptr;  // of the scene's controller
};
