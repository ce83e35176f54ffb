#include "screens/setup/GameSetupSceneController.h"

#include "engine/platform/Settings.h"
#include "screens/setup/GameSetupViewController.h"

COMPONENT_FIELDS(GameSetupSceneController)

void GameSetupSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "GameSetup");
}

void GameSetupSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<GameSetupViewController*>(m_uiController.Get())) controller->OnMenuBackToLobby();
}
