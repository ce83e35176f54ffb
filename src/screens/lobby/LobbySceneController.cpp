#include "screens/lobby/LobbySceneController.h"

#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/platform/Settings.h"
#include "screens/lobby/LobbyViewController.h"
#include "ui/popups/OkPopup.h"

void LobbySceneController::OnSceneLoaded() {
  LMCasualSceneController::OnSceneLoaded();
  engine::DeviceSettings().SetText("last_sceneview", "Lobby");
}

void LobbySceneController::HandleBackButtonPress() {
  // Closed like this, the question has no answer; the next press asks anew.
  if (auto* popup = PopupView::GetFrontMostPopup()) {
    m_bPopUp = false;
    return popup->ClosePopup();
  }
  if (m_bQuit || m_bPopUp) return;
  auto* lobby = dynamic_cast<LobbyViewController*>(m_uiController.Get());
  if (!lobby) return engine::LogError("No lobby view controller");
  if (lobby->CloseFrontMost()) return;
  m_bPopUp = true;
  OkPopup::CreateWithOkCancel(lobby, &lobby->GetObject(), "Quit Game?", "",
                              engine::Bind(this,
                                           [this] {
                                             m_bPopUp = false;
                                             m_bQuit = true;
                                             engine::RequestQuit();
                                           }),
                              engine::Bind(this, [this] { m_bPopUp = false; }));
}
