#include "screens/collection/CollectionSceneController.h"

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "events/collections/CollectionEvents.h"

COMPONENT_FIELDS(CollectionSceneController)

std::shared_ptr<CollectionEvent> CollectionSceneController::GetCurrentCollectionEvent() const {
  const auto* reference = FindParameter(PARAM_EVENT_REF);
  if (!reference) return nullptr;
  auto event = m_ActiveGame->m_collectionEvents->Get(*reference);
  if (!event) engine::LogError("Event reference is invalid");
  return event;
}

void CollectionSceneController::GoToPrevScene() {
  const auto* scene = FindParameter(PARAM_PREV_SCENE);
  if (!scene) return engine::LogError("No prevSceneName passed as scene parameter");
  GoToScene(*scene);
}
