// The way into a round, and out to the other screens.
#pragma once
#include "screens/base/LMCasualViewController.h"
#include "screens/setup/CardSelectView.h"
#include "screens/topbar/HUDMenuView.h"

class GameSetupViewController : public LMCasualViewController {
  COMPONENT(GameSetupViewController, LMCasualViewController, m_HUDMenuView, m_setupView)
  HANDLERS(GameSetupViewController, GoToStageMastery)
 public:
  void Initialize(CasualSceneController& sceneController) override;
  void OnMenuBackToLobby() { LeaveFor(Scenes::Lobby, false); }
  void GoToStageMastery() { LeaveFor(Scenes::StageMasteryScene, true); }
  void OnMenuSettings();
  void OnFacebookRestart(OnDone onComplete) override;

  bool CheckForEnoughCoins(int cost);  // says so when there are too few
  void ResetMaxBetBadge();

 private:
  void LeaveFor(Scenes scene, bool keepsBackground);

  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<CardSelectView> m_setupView;
  bool m_isTransitioning = false;
};
