#include "screens/summary/GameSummarySceneController.h"

#include "engine/platform/Settings.h"
#include "screens/summary/GameSummaryViewController.h"

COMPONENT_FIELDS(GameSummarySceneController)

// The screens that can be left for here lead back to the setup screen.
void GameSummarySceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "GameSetup");
}

void GameSummarySceneController::OnBackKey() {
  if (auto* summary = dynamic_cast<GameSummaryViewController*>(m_uiController.Get())) summary->GoToSetup();
}
