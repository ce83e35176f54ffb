#include "screens/splash/SplashSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Application.h"

COMPONENT_FIELDS(SplashSceneController)

void SplashSceneController::OnSceneLoaded() {
  if (auto game = LumoraGame::Get()) game->CheckAndLogCrashRecovery();  // names the screen that was open
  LMCasualSceneController::OnSceneLoaded();
  m_bQuit = false;
}

void SplashSceneController::OnBackKey() {
  if (!std::exchange(m_bQuit, true)) engine::RequestQuit();
}
