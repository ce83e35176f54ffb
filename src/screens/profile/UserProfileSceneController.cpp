#include "screens/profile/UserProfileSceneController.h"

#include "core/LumoraGame.h"
#include "screens/profile/UserProfileViewController.h"

COMPONENT_FIELDS(UserProfileSceneController)

void UserProfileSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  auto* controller = dynamic_cast<UserProfileViewController*>(m_uiController.Get());
  if (!controller || !m_parameters || !m_parameters->contains(LumoraGame::PARAM_PROFILE_TAB)) return;
  controller->ShowPage(std::any_cast<std::string>(m_parameters->at(LumoraGame::PARAM_PROFILE_TAB)));
}
