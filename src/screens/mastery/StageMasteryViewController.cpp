#include "screens/mastery/StageMasteryViewController.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"

COMPONENT_FIELDS(StageMasterySceneController)
COMPONENT_FIELDS(StageMasteryViewController, m_HUDMenuView, m_masteryView)

void StageMasteryViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  if (m_HUDMenuView) m_HUDMenuView->ShowWithBackButton(*this, engine::Bind(this, [this] { OnMenuBack(); }));
  m_masteryView->Setup(*m_Lumora->m_gameLogicConfig->m_stage);
  LMCasualViewController::Initialize(parentController);
  CheckGameStatus();
}

void StageMasteryViewController::OnMenuBack() { LeaveFor(Scenes::GameSetup, GetActiveViewBackground()); }
