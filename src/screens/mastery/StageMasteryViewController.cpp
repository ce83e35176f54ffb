#include "screens/mastery/StageMasteryViewController.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"

void StageMasteryViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  if (m_HUDMenuView) {
    m_HUDMenuView->Configure();
    m_HUDMenuView->ShowBackButton(engine::Bind(this, [this] { OnMenuBack(); }));
    m_HUDMenuView->Initialize(this, nullptr, false);
    m_HUDMenuView->Show();
  }
  m_masteryView->Setup(*m_Lumora->m_gameLogicConfig->m_stage);
  LMCasualViewController::Initialize(parentController);
  CheckGameStatus();
}

void StageMasteryViewController::OnMenuBack() { LeaveFor(Scenes::GameSetup, GetActiveViewBackground()); }
