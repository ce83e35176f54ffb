#include "screens/profile/UserProfileSceneController.h"

#include "core/LumoraGame.h"
#include "screens/profile/UserProfileViewController.h"

COMPONENT_FIELDS(UserProfileSceneController)

void UserProfileSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get());
  const auto* page = FindParameter(LumoraGame::PARAM_PROFILE_TAB);
  if (controller && page) controller->ShowPage(*page);
}
