#include "screens/summary/GameSummarySceneController.h"

#include "engine/platform/Settings.h"
#include "screens/summary/GameSummaryViewController.h"
#include "ui/popups/PopupView.h"

// The screens that can be left for here lead back to the setup screen.
void GameSummarySceneController::OnSceneLoaded() {
  CasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "GameSetup");
}

void GameSummarySceneController::HandleBackButtonPress() {
  auto* summary = dynamic_cast<GameSummaryViewController*>(m_uiController.Get());
  if (!summary) return;
  if (auto* popup = PopupView::GetFrontMostPopup()) return popup->ClosePopup();
  summary->GoToSetup();
}
