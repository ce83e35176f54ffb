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
  auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get());
  if (!controller) return;
  controller->SetPreviousScene(before);
  if (!m_parameters || !m_parameters->contains(LumoraGame::PARAM_PROFILE_TAB)) return;
  controller->ShowPage(std::any_cast<std::string>(m_parameters->at(LumoraGame::PARAM_PROFILE_TAB)));
}

void UserProfileSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
