/*
 * Carries scores out and results back in. Results are asked for when no scores are on their way,
 * since late ones would still count. AskForResults first tells again what is still open, then what
 * the service reports. Two kept lists steer this: m_paid stops a board from being told twice, and
 * m_open holds results whose prize waits for a second rank. FindRank fills m_open, and Settle
 * empties it.
 */
#include "events/boards/LeaderboardController.h"

#include "engine/base/Log.h"

static std::vector<ScoreboardDefinition> ToScoreboards(const LeaderboardController::Definitions& leaderboards) {
  std::vector<ScoreboardDefinition> scoreboards;
  for (auto& leaderboard : leaderboards) scoreboards.push_back(leaderboard.GetScoreboard());
  return scoreboards;
}

void LeaderboardController::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (!CanPostToLeaderboards()) return;
  m_scoreMail.Update(deltaTime);
  // A check that came while scores were being posted is made up for here, in the first frame
  // without any.
  if (!m_waitsForResults.empty() && !IsPosting()) AskForResults(std::exchange(m_waitsForResults, ""));
}

void LeaderboardController::QueryEntriesForLeaderboards(const Definitions& leaderboards,
                                                        const std::vector<std::string>& entityIDs, OnEntries onComplete,
                                                        ScoreboardRows rows, double cacheDuration) {
  // The answer comes before this call returns, so callers must be ready for it by then.
  if (!CanPostToLeaderboards()) return onComplete({});
  const auto scoreboards = ToScoreboards(leaderboards);
  // The boards are captured by value, because the reply may come after this method has ended.
  auto take = [scoreboards, onComplete](bool success, const ScoreboardScoreQueryResponse& response) {
    std::map<std::string, std::vector<Leaderboard>> results;
    if (success && response.entityResults) {
      // Replies are matched by position: boards[i] answers scoreboards[i], which also names the
      // board if the reply doesn't.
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
  if (!CanPostToLeaderboards() || !KnowsPrizes) return;
  // A second check during the wait replaces the first player's id.
  IsPosting() ? void(m_waitsForResults = userID) : AskForResults(userID);
}

void LeaderboardController::AskForResults(const std::string& userID) {
  for (auto& open : m_open.Read()) {
    // FindRank sets this when a listener calls it during Tell. If it is still false afterwards, no
    // listener asked for the second rank.
    m_isTaken = false;
    Tell({open.name, open.source}, open.rank, "");
    if (!m_isTaken) Settle(open.name);  // its event is gone, and nobody pays for it any more
  }
  m_scoreboardController->QueryResults(
      {userID}, engine::Bind(this, [this](bool success, const ScoreboardResultResponse& results) {
        if (!success) return;
        for (auto& result : results.leaderboards) {
          const LeaderboardDefinition leaderboard(result.leaderboard.name, result.leaderboard.source);
          const auto& self = result.selfEntity;
          // The name is checked first, so a board with an unreadable one isn't noted. Noting comes
          // before telling: from then on, the service's report of this board is passed over, and a
          // repeat can come only from m_open.
          if (leaderboard.IsValid() && NotePaid(result.leaderboard))
            Tell(leaderboard, self.rank, self.data.value_or(""));
        }
      }));
}

void LeaderboardController::Tell(const LeaderboardDefinition& leaderboard, int rank,
                                 const std::string& entityData) const {
  for (auto& listener : m_listeners)
    engine::Guard("leaderboard results", [&] { listener(leaderboard, rank, entityData); });
}

void LeaderboardController::FindRank(const LeaderboardDefinition& result, int rank, const LeaderboardDefinition& second,
                                     const std::string& entityID, std::function<void(int secondRank)> onRank) {
  // Set before the early return below: a result whose query is still running counts as taken, or
  // AskForResults would settle it and the answer would pay nothing.
  m_isTaken = true;
  const std::string name = result.Name();
  if (!m_asked.insert(name).second) return;
  auto open = m_open.Read();
  // A result told again from m_open is already in the list and isn't added twice.
  if (std::ranges::find(open, name, &OpenResult::name) == open.end()) {
    open.push_back({name, result.Source(), rank});
    m_open.Write(open);
  }
  auto take = engine::Bind(this, [=, this](auto& results) {
    // Done even without an answer, or this run could not ask for the board again.
    m_asked.erase(name);
    // Settle is false if the result is no longer open, which keeps onRank from being called twice
    // for it. An answer without a rank for the entity still settles the result, but skips onRank.
    if (results.empty() || !Settle(name)) return;  // without an answer it stays open
    const auto found = results.find(entityID);
    const auto self = found == results.end() || found->second.empty() ? std::nullopt : found->second[0].Self;
    if (self && self->rank > 0) onRank(self->rank);
    m_inventory.Save();
  });
  // What was known a minute ago is no result.
  QueryEntriesForLeaderboards({second}, {entityID}, take, DefaultRows, 0);
}

bool LeaderboardController::NotePaid(const ScoreboardDefinition& board) {
  constexpr std::size_t kRemembered = 300;
  auto paid = m_paid.Read();
  if (std::ranges::find(paid, board.name, &PaidBoard::name) != paid.end()) return false;
  if (paid.size() >= kRemembered) {
    const auto oldest = std::ranges::min_element(paid, {}, &PaidBoard::end);
    // With a full list whose oldest end is 1000, a board ending at 1000 is refused, and one ending
    // at 1001 takes the oldest one's place.
    if (board.endTime <= oldest->end) return false;  // forgotten, since so many came after it
    paid.erase(oldest);
  }
  paid.push_back({board.name, board.endTime});
  m_paid.Write(paid);
  return true;
}

bool LeaderboardController::Settle(const std::string& name) {
  auto open = m_open.Read();
  if (!std::erase_if(open, [&](auto& result) { return result.name == name; })) return false;
  m_open.Write(open);
  return true;
}
