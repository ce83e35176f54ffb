#include "screens/leaderboard/LeaderboardSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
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

void LeaderboardSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<LeaderboardViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
