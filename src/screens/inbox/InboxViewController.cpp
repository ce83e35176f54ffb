#include "screens/inbox/InboxViewController.h"

#include "core/LumoraGame.h"
#include "ui/popups/ToasterManager.h"

COMPONENT_FIELDS(InboxSceneController)
COMPONENT_FIELDS(InboxViewController, m_HUDMenuView, m_inboxView)

void InboxViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  if (m_HUDMenuView) m_HUDMenuView->ShowWithBackButton(*this, goBack);
  m_inboxView->Setup(*m_Lumora, engine::Bind(this, [this] {
    if (m_HUDMenuView) m_HUDMenuView->RefreshInventoryData();
  }));
  LMCasualViewController::Initialize(parentController);
  if (CheckGameStatus()) SetViewAsOnlineOnly(goBack);
}

void InboxViewController::OnMenuBack() {
  m_Lumora->m_toasterManager->Forget(ToasterNotification::Way::Inbox);
  LeaveFor(Scenes::Lobby);
}
