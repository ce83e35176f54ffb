// How the game goes to sleep, comes back, ends and starts anew.
#include <algorithm>
#include <cctype>
#include <filesystem>

#include "accounts/login/VexoAuth.h"
#include "accounts/social/CasualFacebook.h"
#include "accounts/support/AccountDeletion.h"
#include "analytics/CasualTallix.h"
#include "analytics/attribution/VexoAdjust.h"
#include "app/game/ForgetPlayer.h"
#include "core/LumoraGame.h"
#include "core/device/KovaManager.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/SaveLater.h"
#include "engine/platform/Settings.h"
#include "engine/scene/World.h"
#include "screens/updates/UpdatesController.h"

namespace {

// 1 after a run that ended well, 0 from the splash screen on.
constexpr const char* kGracefulQuit = "graceful_quit";

void SetGracefulQuit(int value) {
  engine::DeviceSettings().SetInt(kGracefulQuit, value);
  engine::DeviceSettings().FlushLater();
}

// What the makers' SDKs put into the scene lives on.
bool SurvivesRestart(const engine::Object& object) {
  std::string name = object.GetName();
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return name.find("facebook") != std::string::npos || name.find("iaputil") != std::string::npos;
}

}  // namespace

void ForgetPlayer() {
  for (auto folder : {engine::Folder::Private, engine::Folder::Persistent, engine::Folder::Cache}) {
    for (auto& entry : std::filesystem::directory_iterator(engine::FolderPath(folder))) {
      std::error_code error;
      std::filesystem::remove_all(entry.path(), error);
      if (error) engine::LogError("Can't delete {}: {}", entry.path().string(), error.message());
    }
  }
  engine::DeviceSettings().DeleteAll();
  AccountDeletion::NoteEnd();
  KovaManager::Forget();
  engine::DeviceSettings().FlushLater();
}

// Nobody tells a window that the computer slept: the next frame just comes late.
bool LumoraGame::UpdateGame(float deltaTime) {
  const double away = engine::RealTime() - m_lastFrame;
  if (m_time && away > MaxApplicationPauseTime) {
    OnGamePaused(true);
    m_time->lastPauseDate = m_time->lastPauseDate - engine::TimeSpan::Seconds(away);
    OnGamePaused(false);
  }
  m_lastFrame = engine::RealTime();
  return CasualGame::UpdateGame(deltaTime);
}

void LumoraGame::OnGamePaused(bool paused) {
  m_lastFrame = engine::RealTime();
  CasualGame::OnGamePaused(paused);
  if (m_authenticator) m_authenticator->OnPauseChanged(paused);
  if (!m_time) return engine::LogError("Time class is null, can't check offline time");
  const engine::DateTime now = engine::DeviceUtcNow();
  if (paused) return void(m_time->lastPauseDate = now);
  if (m_time->lastPauseDate == engine::DateTime()) return;  // it wasn't running yet when the pause began
  if ((now - m_time->lastPauseDate).TotalSeconds() > MaxApplicationPauseTime) m_updatesController->TellOfNewContent();
}

void LumoraGame::OnGameQuit() {
  m_inventory->Save();  // the changes of the last second, too
  m_tallixController->SaveToDisk();
  SetGracefulQuit(1);
  engine::FinishSaving();
  CasualGame::OnGameQuit();
}

void LumoraGame::CheckAndLogCrashRecovery() {
  auto& settings = engine::DeviceSettings();
  if (!settings.Has(kGracefulQuit)) return;
  if (settings.GetInt(kGracefulQuit) == 0) {
    engine::LogWarning("Crash Recovery logged");
    m_tallixController->LogAppCrashRecovery(m_time->UtcNow(), settings.GetText("last_sceneview"));
  }
  SetGracefulQuit(0);
}

void LumoraGame::GoToLogoutScreen() { ResetToLoginLoadState(); }

void LumoraGame::DeleteAllUserData() {
  m_isForgettingPlayer = true;
  if (m_adjust) m_adjust->ClearGpdrData();
  m_facebook->LogOut();
  GoToLogoutScreen();
}

void LumoraGame::ResetToLoginLoadState() {
  if (std::exchange(m_isResetting, true)) return;
  // After the frame, since the caller is often a screen or a service that this destroys.
  engine::AfterFrame(engine::Bind(this, [this] { Restart(); }));
}

void LumoraGame::Restart() {
  const bool isForgettingPlayer = m_isForgettingPlayer;
  if (!isForgettingPlayer) {
    m_inventory->Save();
    m_tallixController->SaveToDisk();
  }
  engine::FinishSaving();
  Cleanup();
  auto& world = engine::World::Get();
  for (engine::Object* object : world.GetAllObjects())
    if (!SurvivesRestart(*object)) object->Destroy();
  // Only now is nobody left who could write what was just forgotten.
  if (isForgettingPlayer) engine::Guard("what this device knows", &ForgetPlayer);  // the next start tries again
  world.LoadScene("ReloadScene");
}
