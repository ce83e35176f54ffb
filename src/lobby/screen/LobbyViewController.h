/*
 * Declares the controller between the lobby's view and its stages: tiles hand it the stage that
 * was tapped, through OnStageSelect.
 */
#pragma once
#include <memory>

#include "lobby/screen/LobbyView.h"
#include "ui/screens/LMCasualViewController.h"

class StageData;

class LobbyViewController : public LMCasualViewController {
  COMPONENT(LobbyViewController, LMCasualViewController, m_lobbyView)
 public:
  void Initialize(CasualSceneController& parentController) override;
  void OnStageSelect(const std::shared_ptr<StageData>& stageData);  // prepares a round there, and goes to its setup

 private:
  engine::Linked<LobbyView> m_lobbyView;
};
