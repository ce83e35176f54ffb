#include "screens/lobby/LobbyViewController.h"

#include <algorithm>

#include "core/LumoraGame.h"
#include "screens/lobby/LobbyView.h"
#include "stages/StagesController.h"
#include "ui/sound/LMSoundController.h"

void LobbyViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  m_HUDMenuView->Configure();
  m_HUDMenuView->SetSettingsMenuCallback(
      engine::Bind(this, [this] { m_HUDMenuView->ShowSettings(*m_lobbyView, true, true); }), "Settings");
  m_Lumora->audioController->StartLobbyMusic();
  auto stages = m_Lumora->m_stages->GetAllStages();
  std::stable_sort(stages.begin(), stages.end(),
                   [](auto& a, auto& b) { return a->m_stage->displayOrder < b->m_stage->displayOrder; });
  m_lobbyView->Setup(*this, stages, HUDMenuView::CheckNewStageRef());
  m_HUDMenuView->Initialize(this, nullptr, false);
  m_HUDMenuView->Show();
  LMCasualViewController::Initialize(parentController);
  CheckGameStatus();
}

void LobbyViewController::OnStageSelect(const std::shared_ptr<StageData>& stageData) {
  if (!stageData->IsUnlocked() || IsLeaving()) return;
  m_Lumora->PrepareRound(stageData);
  m_Lumora->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnStageSelected);
  m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::GameSetup);
}

void LobbyViewController::OnStagesShown(bool /*hasNewStage*/) {}

void LobbyViewController::GoOnline(Scenes scene) {
  if (m_HUDMenuView->CheckNetworkConnection(this, &GetObject(), {}, "Feature requires a network connection.", "Ok"))
    LeaveFor(scene);
}

void LobbyViewController::OnInboxButtonClick() { GoOnline(Scenes::Inbox); }
void LobbyViewController::OnLeaderboardButtonClick() { GoOnline(Scenes::Leaderboard); }
void LobbyViewController::OnGoalsButtonClick() { GoOnline(Scenes::Goals); }

void LobbyViewController::OnFacebookRestart(OnDone onComplete) {
  m_lobbyView->Hide(engine::Bind(
      this, [this, onComplete = std::move(onComplete)] { LMCasualViewController::OnFacebookRestart(onComplete); }));
}
