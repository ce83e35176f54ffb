/*
 * Notes the inbox as the last scene once it has loaded, and sends the back key the same way as the
 * menu's back button.
 */
#include "screens/inbox/InboxSceneController.h"

#include "core/LumoraGame.h"
#include "engine/platform/Settings.h"
#include "screens/inbox/InboxViewController.h"

COMPONENT_FIELDS(InboxSceneController)

void InboxSceneController::OnSceneLoaded() {
  engine::DeviceSettings().SetText("last_sceneview", LumoraGame::GetSceneName(Scenes::Inbox));
  LMCasualSceneController::OnSceneLoaded();
}

void InboxSceneController::OnBackKey() {
  if (auto* controller = dynamic_cast<InboxViewController*>(m_uiController.Get())) controller->OnMenuBack();
}
