// Posts scores to leaderboards, reads them, and hands results of boards that are over to those who pay prizes. Players
// take part once they are connected to the social network.
#pragma once
#include "competition/scoreboards/ScoreboardController.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "events/boards/Leaderboard.h"
#include "events/boards/LeaderboardDefinition.h"

struct LeaderboardPrize;

class LeaderboardController : public VexoController, public ILeaderboardPosts {
 public:
  static constexpr ScoreboardRows DefaultRows{.top = 20};

  LeaderboardController(ScoreboardController* scoreboardController, std::function<bool()> canPost)
      : m_scoreboardController(scoreboardController), m_canPost(std::move(canPost)) {}

  // Hears of every finished board on which the player has a place, once.
  using ResultsListener =
      std::function<void(const LeaderboardDefinition& leaderboard, int rank, const std::string& entityData)>;
  void RegisterListener(ResultsListener listener) { m_listeners.push_back(std::move(listener)); }
  void CheckForLeaderboardResults(const std::string& userID);
  // To the player's own inbox. The inventory is to be saved in the same frame.
  std::function<void(const LeaderboardPrize& prize)> SendPrize;

  bool CanPostToLeaderboards() override { return m_canPost(); }
  void PostEvent(const LeaderboardDefinition& definition, const std::string& entityID, const std::string& entityData,
                 int value) override;

  using Definitions = std::vector<LeaderboardDefinition>;
  // By entity id, the boards in the order in which they were asked for; empty without an answer.
  using OnEntries = std::function<void(const std::map<std::string, std::vector<Leaderboard>>& results)>;
  void QueryEntriesForLeaderboards(const Definitions& leaderboards, const std::vector<std::string>& entityIDs,
                                   OnEntries onComplete, ScoreboardRows rows = DefaultRows,
                                   double cacheDuration = ScoreboardController::DefaultCacheDuration);
  // How many there are on each board, by its name; empty while the player takes part in none.
  void QueryTotalEntitiesForLeaderboards(const Definitions& leaderboards, ScoreboardController::OnTotals onComplete);

 private:
  ScoreboardController* const m_scoreboardController;
  const std::function<bool()> m_canPost;
  std::vector<ResultsListener> m_listeners;
};
