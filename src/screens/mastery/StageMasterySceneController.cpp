#include "screens/mastery/StageMasterySceneController.h"

#include "engine/platform/Settings.h"
#include "screens/mastery/StageMasteryViewController.h"

COMPONENT_FIELDS(StageMasterySceneController)

void StageMasterySceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "StageMastery");
}

void StageMasterySceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<StageMasteryViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
