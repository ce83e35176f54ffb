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

std::vector<BatchableOperation> TeamLeaderboardEvents::SignalBroadcasted(const Signal& signal) {
  std::vector<BatchableOperation> posts;
  for (auto& event : GetActiveEvents()) {
    const int points = event->ProcessSignal(signal);
    const auto team = event->GetTeamForUser();
    if (points <= 0 || !team) continue;
    const auto post = [&](const std::string& id, const std::string& data, LeaderboardDefinition board) {
      posts.push_back(
          LeaderboardBatchableOperation{id, data, points, std::make_shared<LeaderboardDefinition>(std::move(board))});
    };
    const TeamScoreboardData teamData{event->m_leaderboardEventData->eventTeamConfig, team->m_teamIndex};
    post(m_game.GetUserID(), m_game.GetScoreboardUserData(), *event->GetUserLeaderboard());
    post(team->m_eventTeamData.teamName, teamData.Serialize(), event->GetTeamLeaderboard());
  }
  return posts;
}

void TeamLeaderboardEvents::DownloadAssetBundles() {
  for (auto& event : GetActiveEvents()) {
    const std::string& bundle = event->m_leaderboardEventData->assetBundle;
    if (!bundle.empty()) m_game.m_assetController->DownloadAssetBundle(bundle);
  }
}
