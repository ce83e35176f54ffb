/*
 * Looks up the collection event whose reference the scene was opened with, and gives null when
 * that parameter is missing.
 */
#include "screens/leaderboard/LeaderboardSceneController.h"

#include "core/CasualGame.h"
#include "events/collections/CollectionEvents.h"
#include "screens/collection/CollectionSceneController.h"

COMPONENT_FIELDS(LeaderboardSceneController)

std::shared_ptr<CollectionEvent> LeaderboardSceneController::FindCollectionEvent() const {
  const auto* reference = FindParameter(CollectionSceneController::PARAM_EVENT_REF);
  return reference ? m_ActiveGame->m_collectionEvents->Get(*reference) : nullptr;
}
