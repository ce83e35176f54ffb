#include "screens/goals/GoalsSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
#include "screens/goals/GoalsViewController.h"

COMPONENT_FIELDS(GoalsSceneController)

void GoalsSceneController::OnSceneLoaded() {
  auto& settings = engine::DeviceSettings();
  const std::string before = settings.GetText("last_sceneview");
  // Crash reports have this screen under the name of the profile.
  settings.SetText("last_sceneview", LumoraGame::GetSceneName(Scenes::UserProfile));
  LMCasualSceneController::OnSceneLoaded();
  if (auto* controller = dynamic_cast<GoalsViewController*>(m_uiController.Get())) controller->SetPreviousScene(before);
}

void GoalsSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<GoalsViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
