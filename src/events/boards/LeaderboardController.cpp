#include "events/boards/LeaderboardController.h"

#include "engine/base/Log.h"

static std::vector<ScoreboardDefinition> ToScoreboards(const LeaderboardController::Definitions& leaderboards) {
  std::vector<ScoreboardDefinition> scoreboards;
  for (auto& leaderboard : leaderboards) scoreboards.push_back(leaderboard.GetScoreboard());
  return scoreboards;
}

void LeaderboardController::PostEvent(const LeaderboardDefinition& definition, const std::string& entityID,
                                      const std::string& entityData, int value) {
  if (definition.IsValid())
    m_scoreboardController->PostEvent({definition.GetScoreboard()}, entityID, entityData, value);
}

void LeaderboardController::QueryEntriesForLeaderboards(const Definitions& leaderboards,
                                                        const std::vector<std::string>& entityIDs, OnEntries onComplete,
                                                        ScoreboardRows rows, double cacheDuration) {
  if (!CanPostToLeaderboards()) return onComplete({});
  const auto scoreboards = ToScoreboards(leaderboards);
  auto take = [scoreboards, onComplete](bool success, const ScoreboardScoreQueryResponse& response) {
    std::map<std::string, std::vector<Leaderboard>> results;
    if (success && response.entityResults) {
      for (auto& [entityID, boards] : *response.entityResults)
        for (std::size_t i = 0; i < boards.size(); ++i) results[entityID].emplace_back(boards[i], scoreboards[i]);
    }
    onComplete(results);
  };
  m_scoreboardController->QueryScoreboards(scoreboards, entityIDs, rows, take, cacheDuration);
}

void LeaderboardController::QueryTotalEntitiesForLeaderboards(const Definitions& leaderboards,
                                                              ScoreboardController::OnTotals onComplete) {
  if (!CanPostToLeaderboards()) return onComplete(true, {});
  m_scoreboardController->QueryTotalEntities(ToScoreboards(leaderboards), std::move(onComplete));
}

void LeaderboardController::CheckForLeaderboardResults(const std::string& userID) {
  if (!CanPostToLeaderboards()) return;
  auto tell = engine::Bind(this, [this](bool success, const ScoreboardResultResponse& results) {
    if (!success) return;
    for (auto& result : results.leaderboards) {
      const LeaderboardDefinition leaderboard(result.leaderboard.name, result.leaderboard.source);
      if (!leaderboard.IsValid()) continue;
      const auto& self = result.selfEntity;
      for (auto& listener : m_listeners)
        engine::Guard("leaderboard results", [&] { listener(leaderboard, self.rank, self.data.value_or("")); });
    }
  });
  m_scoreboardController->QueryResults({userID}, tell);
}
