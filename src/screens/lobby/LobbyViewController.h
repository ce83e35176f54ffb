#pragma once
#include <memory>

#include "screens/base/LMCasualViewController.h"
#include "screens/lobby/LobbyView.h"
#include "screens/topbar/HUDMenuView.h"

class StageData;

class LobbyViewController : public LMCasualViewController {
  COMPONENT(LobbyViewController, LMCasualViewController, m_HUDMenuView, m_lobbyView)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnStageSelect(const std::shared_ptr<StageData>& stageData);  // prepares a round there, and goes to its setup
  void OnFacebookRestart(OnDone onComplete) override;

 private:
  engine::Linked<HUDMenuView> m_HUDMenuView;
  engine::Linked<LobbyView> m_lobbyView;
};
