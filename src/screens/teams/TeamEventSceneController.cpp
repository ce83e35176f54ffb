#include "screens/teams/TeamEventSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "screens/teams/TeamEventViewController.h"

COMPONENT_FIELDS(TeamEventSceneController)

void TeamEventSceneController::OnSceneLoaded() {
  engine::DeviceSettings().SetText("last_sceneview", LumoraGame::GetSceneName(Scenes::TeamEvent));
  LMCasualSceneController::OnSceneLoaded();
}

std::shared_ptr<TeamLeaderboardEvent> TeamEventSceneController::GetEvent() const {
  if (!m_parameters || !m_parameters->contains(PARAM_EVENT_REF)) return nullptr;
  const auto* reference = std::any_cast<std::string>(&m_parameters->at(PARAM_EVENT_REF));
  return reference ? m_ActiveGame->m_teamLeaderboardEvents->Get(*reference) : nullptr;
}

void TeamEventSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<TeamEventViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
