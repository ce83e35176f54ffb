#include "screens/collection/CollectionSceneController.h"

#include "core/LumoraGame.h"
#include "engine/base/Log.h"
#include "events/collections/CollectionEvents.h"

COMPONENT_FIELDS(CollectionSceneController)

static const std::string* FindText(const std::optional<SceneParameters>& parameters, const char* name) {
  if (!parameters || !parameters->contains(name)) return nullptr;
  return std::any_cast<std::string>(&parameters->at(name));
}

std::shared_ptr<CollectionEvent> CollectionSceneController::GetCurrentCollectionEvent() const {
  const auto* reference = FindText(m_parameters, PARAM_EVENT_REF);
  if (!reference) return nullptr;
  auto event = m_ActiveGame->m_collectionEvents->Get(*reference);
  if (!event) engine::LogError("Event reference is invalid");
  return event;
}

void CollectionSceneController::GoToPrevScene() {
  const auto* scene = FindText(m_parameters, PARAM_PREV_SCENE);
  if (!scene) return engine::LogError("No prevSceneName passed as scene parameter");
  GoToScene(*scene);
}
