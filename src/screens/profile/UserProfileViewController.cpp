/*
 * Wires the profile screen to the active game: the view is set up with that game and with this
 * controller, then the base class starts the scene. The view reports back here when a dauber is
 * picked or the inventory changes. Every back press ends in OnMenuBack, which closes an open panel
 * before it leaves the screen.
 */
#include "screens/profile/UserProfileViewController.h"

#include "core/LumoraGame.h"
#include "economy/wallet/PlayerItems.h"
#include "economy/wallet/UserController.h"

COMPONENT_FIELDS(UserProfileViewController, m_HUDMenuView, m_profileView)

void UserProfileViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  if (m_HUDMenuView) m_HUDMenuView->ShowWithBackButton(*this, engine::Bind(this, [this] { OnMenuBack(); }));
  m_profileView->Setup(*m_Lumora, *this);
  LMCasualViewController::Initialize(parentController);
  CheckGameStatus();
}

void UserProfileViewController::OnMenuBack() {
  // The || stops at the first panel that closes, so the club invitations wait for another press.
  if (m_profileView->CloseDauberSet() ||
      m_profileView->CloseClubInvitations()) {  // only one step: the way out of the profile is still to come
    if (m_HUDMenuView) m_HUDMenuView->ShowBackButton(engine::Bind(this, [this] { OnMenuBack(); }));
    return;
  }
  LeaveFor(IsFromSetup() ? Scenes::GameSetup : Scenes::Lobby);
}

void UserProfileViewController::OnDauberSelected(const std::string& dauberRef) {
  const auto player = m_Lumora->m_user->GetPlayerData();
  // Logged before the activation, while the player data can still name the old dauber.
  m_Lumora->LogEvent("dauber", "equip",
                     {{"old_dauber", player ? player->ActiveDauberRef() : ""}, {"new_dauber", dauberRef}});
  m_Lumora->m_user->ActivateDauber(dauberRef);
}

void UserProfileViewController::OnInventoryChanged() {
  m_profileView->RefreshProfileBadge();
  if (m_HUDMenuView) m_HUDMenuView->RefreshInventoryData();
}

void UserProfileViewController::GoToLeague() { LeaveFor(Scenes::League); }
