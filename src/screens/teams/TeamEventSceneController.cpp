#include "screens/teams/TeamEventSceneController.h"

#include "core/LumoraGame.h"
#include "events/teams/TeamLeaderboardEvents.h"

COMPONENT_FIELDS(TeamEventSceneController)

std::shared_ptr<TeamLeaderboardEvent> TeamEventSceneController::GetEvent() const {
  if (!m_parameters || !m_parameters->contains(PARAM_EVENT_REF)) return nullptr;
  const auto* reference = std::any_cast<std::string>(&m_parameters->at(PARAM_EVENT_REF));
  return reference ? m_ActiveGame->m_teamLeaderboardEvents->Get(*reference) : nullptr;
}
