#include "screens/teams/TeamEventSceneController.h"

#include "core/LumoraGame.h"
#include "events/teams/TeamLeaderboardEvents.h"

COMPONENT_FIELDS(TeamEventSceneController)

std::shared_ptr<TeamLeaderboardEvent> TeamEventSceneController::GetEvent() const {
  const auto* reference = FindParameter(PARAM_EVENT_REF);
  return reference ? m_ActiveGame->m_teamLeaderboardEvents->Get(*reference) : nullptr;
}
