#include "screens/splash/SplashSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Application.h"
#include "engine/platform/Settings.h"

COMPONENT_FIELDS(SplashSceneController)

void SplashSceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  m_bQuit = false;
  if (auto game = LumoraGame::Get()) game->CheckAndLogCrashRecovery();
  engine::DeviceSettings().SetText("last_sceneview", "Splash");
}

void SplashSceneController::OnBackKey() {
  if (!std::exchange(m_bQuit, true)) engine::RequestQuit();
}
