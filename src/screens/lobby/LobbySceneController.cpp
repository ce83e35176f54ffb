#include "screens/lobby/LobbySceneController.h"

#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/ui/EnterKey.h"
#include "screens/lobby/LobbyViewController.h"
#include "ui/popups/OkPopup.h"

COMPONENT_FIELDS(LobbySceneController)

void LobbySceneController::OnBackKey() {
  auto* lobby = dynamic_cast<LobbyViewController*>(m_uiController.Get());
  if (!lobby) return engine::LogError("No lobby view controller");
  auto* question = OkPopup::CreateWithOkCancel(lobby, &lobby->GetObject(), "Quit Game?", "", &engine::RequestQuit, {});
  if (auto* ok = question ? question->GetObject().GetInChildren<engine::TakesEnter>() : nullptr)
    ok->SetEnabled(true);  // nothing is lost by it
}
