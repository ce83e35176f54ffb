#include "screens/profile/UserProfileSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
#include "screens/profile/UserProfileViewController.h"

COMPONENT_FIELDS(UserProfileSceneController)

void UserProfileSceneController::OnSceneLoaded() {
  auto& settings = engine::DeviceSettings();
  const std::string before = settings.GetText("last_sceneview");
  settings.SetText("last_sceneview", LumoraGame::GetSceneName(Scenes::UserProfile));
  LMCasualSceneController::OnSceneLoaded();
  if (auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get()))
    controller->SetPreviousScene(before);
}

void UserProfileSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
