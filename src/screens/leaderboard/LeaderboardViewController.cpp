/*
 * Opens the leaderboard page with the boards that fit the way the player came, and sends him back
 * accordingly. The collection event named by the scene goes first, then the boards of the stage,
 * then the global ones. Initialize settles m_event before the view is set up, and OnMenuBack reads
 * it again to choose where to go.
 */
#include "screens/leaderboard/LeaderboardViewController.h"

#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "events/boards/GlobalLeaderboards.h"
#include "screens/collection/CollectionSceneController.h"
#include "screens/leaderboard/LeaderboardSceneController.h"
#include "stages/StagesController.h"

COMPONENT_FIELDS(LeaderboardViewController, m_HUDMenuView, m_leaderboardView)

void LeaderboardViewController::Initialize(CasualSceneController& parentController) {
  SetActiveGame(parentController.m_ActiveGame.Get());
  const auto goBack = engine::Bind(this, [this] { OnMenuBack(); });
  m_HUDMenuView->ShowWithBackButton(*this, goBack);
  if (auto* scene = dynamic_cast<LeaderboardSceneController*>(&parentController))
    m_event = scene->FindCollectionEvent();
  m_event ? m_leaderboardView->Setup(*m_Lumora, m_event)
          : m_leaderboardView->Setup(*m_Lumora, [this] { return FindLeaderboards(); });
  LMCasualViewController::Initialize(parentController);
  m_Lumora->LogEvent("lobby", "open_leaderboard", {});
  if (CheckGameStatus()) SetViewAsOnlineOnly(goBack);
}

// The config is asked for, too, because FindLeaderboards reads the stage from it.
bool LeaderboardViewController::IsFromStage() const { return IsFromSetup() && m_Lumora->m_gameLogicConfig; }

std::vector<PrizedLeaderboard> LeaderboardViewController::FindLeaderboards() const {
  std::vector<PrizedLeaderboard> boards;
  if (IsFromStage()) boards = m_Lumora->m_stages->GetLeaderboards(*m_Lumora->m_gameLogicConfig->m_stage);
  // A stage without boards of its own falls back to the global ones.
  return boards.empty() ? m_Lumora->m_globalLeaderboards->GetAll() : boards;
}

void LeaderboardViewController::OnMenuBack() {
  if (!m_event) return LeaveFor(IsFromStage() ? Scenes::GameSetup : Scenes::Lobby);
  LeaveFor(Scenes::CollectionEvent, {},
           SceneParameters{{CollectionSceneController::PARAM_EVENT_REF, m_event->m_reference},
                           {CasualSceneController::PARAM_PREV_SCENE, LumoraGame::GetSceneName(Scenes::Lobby)}});
}
