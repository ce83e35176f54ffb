#include "screens/leaderboard/LeaderboardSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
#include "events/collections/CollectionEvents.h"
#include "screens/collection/CollectionSceneController.h"
#include "screens/leaderboard/LeaderboardViewController.h"

COMPONENT_FIELDS(LeaderboardSceneController)

void LeaderboardSceneController::Initialize() {
  auto& settings = engine::DeviceSettings();
  if (auto* controller = dynamic_cast<LeaderboardViewController*>(m_uiController.Get()))
    controller->SetPreviousScene(settings.GetText("last_sceneview"));
  settings.SetText("last_sceneview", LumoraGame::GetSceneName(Scenes::Leaderboard));
  LMCasualSceneController::Initialize();
  m_ActiveGame->LogEvent("lobby", "open_leaderboard", {});
}

std::shared_ptr<CollectionEvent> LeaderboardSceneController::FindCollectionEvent() const {
  if (!m_parameters || !m_parameters->contains(CollectionSceneController::PARAM_EVENT_REF)) return nullptr;
  const auto* reference = std::any_cast<std::string>(&m_parameters->at(CollectionSceneController::PARAM_EVENT_REF));
  return reference ? m_ActiveGame->m_collectionEvents->Get(*reference) : nullptr;
}

void LeaderboardSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<LeaderboardViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
