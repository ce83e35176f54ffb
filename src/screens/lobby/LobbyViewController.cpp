#include "screens/lobby/LobbyViewController.h"

#include <algorithm>

#include "bingo/round/BonusRoundLogicConfig.h"
#include "bingo/round/LMGameLogicConfig.h"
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
  m_lobbyView->Setup(*this, stages);
  m_HUDMenuView->Initialize(this, nullptr, false);
  m_HUDMenuView->Show();
  LMCasualViewController::Initialize(parentController);
  CheckGameStatus();
}

void LobbyViewController::OnStageSelect(const std::shared_ptr<StageData>& stageData) {
  if (!stageData->IsUnlocked() || IsLeaving()) return;
  m_Lumora->m_currentBonusLogicConfig = std::make_shared<BonusRoundLogicConfig>();
  m_Lumora->m_gameLogicConfig = std::make_shared<LMGameLogicConfig>(stageData);
  m_Lumora->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnStageSelected);
  m_HUDMenuView->CloseMenuView();
  LeaveFor(Scenes::GameSetup);
}

void LobbyViewController::OnFacebookRestart(OnDone onComplete) {
  m_lobbyView->Hide(engine::Bind(
      this, [this, onComplete = std::move(onComplete)] { LMCasualViewController::OnFacebookRestart(onComplete); }));
}

bool LobbyViewController::CloseFrontMost() {
  if (m_HUDMenuView->HasWayBack()) return m_HUDMenuView->OnBackButtonClicked(), true;
  if (!m_HUDMenuView->IsMenuOpen()) return false;
  m_HUDMenuView->CloseMenuView();
  return true;
}
