#include "screens/setup/GameSetupViewController.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/web/NetworkStatusCentre.h"
#include "economy/wallet/Badges.h"
#include "economy/wallet/UserController.h"
#include "engine/base/Log.h"
#include "ui/sound/LMSoundController.h"

COMPONENT_FIELDS(GameSetupSceneController)
COMPONENT_FIELDS(GameSetupViewController, m_HUDMenuView, m_setupView)

void GameSetupViewController::Initialize(CasualSceneController& sceneController) {
  SetActiveGame(sceneController.m_ActiveGame.Get());
  if (m_HUDMenuView) {
    m_HUDMenuView->Configure({}, m_Lumora->audioController);
    m_HUDMenuView->SetBackMenuCallback(engine::Bind(this, [this] { OnMenuBackToLobby(); }), "Back to Lobby");
    m_HUDMenuView->SetProfileMenuCallback(engine::Bind(this, [this] { OnMenuUserProfile(); }), "User Profile");
    m_HUDMenuView->SetSettingsMenuCallback(engine::Bind(this, [this] { OnMenuSettings(); }), "Settings");
    m_HUDMenuView->ShowHelpEntry();
  }
  CheckGameStatus();
  m_setupView->Setup(*m_Lumora, *this);
  if (m_HUDMenuView) {
    m_HUDMenuView->Initialize(this, nullptr, false);
    m_HUDMenuView->Show();
  }
  LMCasualViewController::Initialize(sceneController);
}

void GameSetupViewController::OnMenuBackToLobby() {
  if (m_HUDMenuView) m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::Lobby);
}

void GameSetupViewController::GoToStageMastery() {
  if (m_HUDMenuView) m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::StageMasteryScene, m_setupView->GetStageSprite());
}

void GameSetupViewController::GoToLeaderboard() {
  if (m_HUDMenuView->CheckNetworkConnection(this, &GetObject(), {}, "Network connection not found", "Retry"))
    LeaveFor(Scenes::Leaderboard, m_setupView->GetStageSprite());
}

void GameSetupViewController::OnMenuUserProfile() {
  engine::LogInfo("Clicked on User Profile Menu");
  if (m_HUDMenuView) m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::UserProfile);
}

void GameSetupViewController::OnMenuSettings() {
  engine::LogInfo("Clicked on Settings Menu");
  m_HUDMenuView->ShowSettings(*m_setupView, true, true);
}

bool GameSetupViewController::CheckForEnoughCoins(int cost) {
  if (m_Lumora && m_Lumora->m_user->Coins() >= cost) return true;
  if (m_Lumora->m_networkStatus->IsNetworkAvailable()) {
    m_HUDMenuView->ShowCoinStorePopup(*this, m_setupView->GetObject());
  } else {
    SayThatCoinsAreShort(*m_Lumora->m_gameLogicConfig->m_stage);
  }
  return false;
}

void GameSetupViewController::ResetMaxBetBadge() { m_Lumora->m_badges->SetBadge("max_bet_badge", false); }
