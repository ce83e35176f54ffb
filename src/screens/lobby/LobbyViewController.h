#pragma once
#include <memory>

#include "screens/base/LMCasualViewController.h"
#include "screens/lobby/LobbyView.h"
#include "screens/topbar/HUDMenuView.h"

class StageData;

class LobbyViewController : public LMCasualViewController {
  COMPONENT(LobbyViewController, LMCasualViewController, m_HUDMenuView, m_lobbyView)
  HANDLERS(LobbyViewController, OnInboxButtonClick, OnLeaderboardButtonClick, OnGoalsButtonClick)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnStageSelect(const std::shared_ptr<StageData>& stageData);  // prepares a round there, and goes to its setup
  void OnStagesShown(bool hasNewStage);
  void OnFacebookRestart(OnDone onComplete) override;

  // ---------- ways to other screens
  void OnInboxButtonClick();
  void OnLeaderboardButtonClick();
  void OnGoalsButtonClick();

 private:
  void GoOnline(Scenes scene);

  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LobbyView> m_lobbyView;
};
