#include "screens/leaderboard/LeaderboardViewController.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "events/boards/GlobalLeaderboards.h"
#include "stages/StagesController.h"

COMPONENT_FIELDS(LeaderboardViewController, m_HUDMenuView, m_leaderboardView)

void LeaderboardViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  m_HUDMenuView->ShowWithBackButton(*this, goBack);
  m_leaderboardView->Setup(*m_Lumora, FindLeaderboards());
  LMCasualViewController::Initialize(parentController);
  if (CheckGameStatus()) SetViewAsOnlineOnly(goBack);
}

bool LeaderboardViewController::IsFromStage() const {
  return m_prevScene == LumoraGame::GetSceneName(Scenes::GameSetup) && m_Lumora->m_gameLogicConfig;
}

std::vector<PrizedLeaderboard> LeaderboardViewController::FindLeaderboards() const {
  std::vector<PrizedLeaderboard> boards;
  if (IsFromStage()) boards = m_Lumora->m_stages->GetLeaderboards(*m_Lumora->m_gameLogicConfig->m_stage);
  return boards.empty() ? m_Lumora->m_globalLeaderboards->GetAll() : boards;
}

void LeaderboardViewController::OnMenuBack() { LeaveFor(IsFromStage() ? Scenes::GameSetup : Scenes::Lobby); }
