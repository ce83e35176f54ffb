#include "events/teams/TeamLeaderboardEvents.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"

TeamLeaderboardEvents::TeamLeaderboardEvents(CasualGame& game, CasualDataStoreController* dataStoreController)
    : EventDepotController(game, dataStoreController) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->RegisterListener(
      engine::Bind(this, [this](const LeaderboardDefinition& leaderboard, int rank, const std::string&) {
        if (leaderboard.Source() != TeamLeaderboardEvent::UserSource) return;
        if (const auto event = Get(leaderboard.ParentReference())) event->GrantLeaderboardRewards(leaderboard, rank);
      }));
}

std::vector<std::shared_ptr<TeamLeaderboardEvent>> TeamLeaderboardEvents::GetAllLeaderboardEvents() {
  if (!m_game.m_leaderboardController->CanPostToLeaderboards()) return {};
  return GetEvents();
}

void TeamLeaderboardEvents::RecallTeams() {
  for (auto& event : GetActiveEvents())
    if (event->WasVisited()) event->AssignTeam({});
}

// Both posts arrive or wait for the network, so there is nothing for the hub to send.
std::vector<BatchableOperation> TeamLeaderboardEvents::SignalBroadcasted(const Signal& signal) {
  for (auto& event : GetActiveEvents()) {
    const int points = event->ProcessSignal(signal);
    if (points <= 0) continue;
    if (event->GetTeamForUser()) {
      Post(*event, points);
    } else if (event->WasVisited()) {  // he has a team, but the service hasn't said yet which
      event->AssignTeam(engine::Bind(this, [this, event, points](bool success) {
        if (success) Post(*event, points);
      }));
    }
  }
  return {};
}

void TeamLeaderboardEvents::Post(TeamLeaderboardEvent& event, int points) {
  const auto team = event.GetTeamForUser();
  const auto players = event.GetUserLeaderboard();
  if (!team || !players) return;
  const TeamScoreboardData teamData{event.m_leaderboardEventData->eventTeamConfig, team->m_teamIndex};
  m_game.m_leaderboardController->PostSurely(
      {{*players, m_game.GetUserID(), m_game.GetScoreboardUserData(), points},
       {event.GetTeamLeaderboard(), team->m_eventTeamData.teamName, teamData.Serialize(), points}});
}

void TeamLeaderboardEvents::DownloadAssetBundles() {
  for (auto& event : GetActiveEvents()) {
    const std::string& bundle = event->m_leaderboardEventData->assetBundle;
    if (!bundle.empty()) m_game.m_assetController->DownloadAssetBundle(bundle);
  }
}
