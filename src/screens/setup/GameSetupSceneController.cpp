#include "screens/setup/GameSetupSceneController.h"

#include "engine/platform/Settings.h"
#include "screens/setup/GameSetupViewController.h"
#include "ui/popups/PopupView.h"

void GameSetupSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "GameSetup");
}

void GameSetupSceneController::HandleBackButtonPress() {
  auto* controller = dynamic_cast<GameSetupViewController*>(m_uiController.Get());
  if (!controller) return;
  if (auto* popup = PopupView::GetFrontMostPopup()) return popup->ClosePopup();
  controller->OnBackKey();
}
