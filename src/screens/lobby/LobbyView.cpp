#include "screens/lobby/LobbyView.h"

#include "core/CasualGame.h"
#include "events/boards/LeaderboardController.h"
#include "events/teams/TeamLeaderboardEvents.h"
#include "refdata/Features.h"

COMPONENT_FIELDS(LobbyView, m_stageContainer, m_featuredView, m_topHudIcons, m_bottomBar)

void LobbyView::Setup(LobbyViewController& lobbyViewController,
                      const std::vector<std::shared_ptr<StageData>>& allStages, const std::string& newStageRef) {
  m_stageContainer->Setup(allStages, lobbyViewController, newStageRef);
  m_featuredView->Initialize(LMHudIconLocation::LobbyBanner, 20, 1);
  m_topHudIcons->Initialize(LMHudIconLocation::LobbyTop, 20, 1);
  ShowTopIcons(true);
  m_bottomBar->Setup();
  const auto game = CasualGame::Get();
  game->m_leaderboardController->CheckForLeaderboardResults(game->GetUserID());  // prizes come to the inbox
  game->m_teamLeaderboardEvents->RecallTeams();
}

void LobbyView::ShowTopIcons(bool visible) {
  m_topHudIcons->GetObject().SetActive(visible && CasualGame::Get()->m_features->GetValue("lobbyHudIcons"));
}
