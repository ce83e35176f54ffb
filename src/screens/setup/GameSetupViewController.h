// The way into a round, and out to the other screens.
#pragma once
#include "screens/base/LMCasualSceneController.h"
#include "screens/base/LMCasualViewController.h"
#include "screens/setup/CardSelectView.h"
#include "screens/topbar/HUDMenuView.h"

class GameSetupSceneController : public LMCasualSceneController {
  COMPONENT(GameSetupSceneController, LMCasualSceneController)
};

class GameSetupViewController : public LMCasualViewController {
  COMPONENT(GameSetupViewController, LMCasualViewController)
  HANDLERS(GameSetupViewController, GoToStageMastery, GoToLeaderboard, OnMenuUserProfile)
 public:
  void Initialize(CasualSceneController& sceneController) override;
  void OnMenuBack() override { OnMenuBackToLobby(); }
  void OnMenuBackToLobby();
  void GoToStageMastery();
  void GoToLeaderboard();
  void OnMenuUserProfile();
  void OnMenuSettings();

  bool CheckForEnoughCoins(int cost);  // says so when there are too few
  void ResetMaxBetBadge();

 private:
  engine::Handle<HUDMenuView> m_HUDMenuView;
  engine::Linked<CardSelectView> m_setupView;
};
