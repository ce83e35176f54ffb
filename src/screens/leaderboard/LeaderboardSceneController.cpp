#include "screens/leaderboard/LeaderboardSceneController.h"

#include "core/CasualGame.h"
#include "events/collections/CollectionEvents.h"
#include "screens/collection/CollectionSceneController.h"

COMPONENT_FIELDS(LeaderboardSceneController)

std::shared_ptr<CollectionEvent> LeaderboardSceneController::FindCollectionEvent() const {
  if (!m_parameters || !m_parameters->contains(CollectionSceneController::PARAM_EVENT_REF)) return nullptr;
  const auto* reference = std::any_cast<std::string>(&m_parameters->at(CollectionSceneController::PARAM_EVENT_REF));
  return reference ? m_ActiveGame->m_collectionEvents->Get(*reference) : nullptr;
}
