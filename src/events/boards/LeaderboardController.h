// Posts scores to leaderboards, reads them, and hands results of boards that are over to those who pay prizes. Players
// take part once they are connected to the social network.
#pragma once
#include "competition/scoreboards/ScoreboardController.h"
#include "economy/inventory/KeptNotes.h"
#include "economy/signals/SignalsAndStorageController.h"
#include "events/boards/Leaderboard.h"
#include "events/boards/LeaderboardDefinition.h"
#include "events/boards/ScoreMail.h"

struct LeaderboardPrize;

class LeaderboardController : public VexoController, public ILeaderboardPosts {
 public:
  static constexpr ScoreboardRows DefaultRows{.top = 20};

  LeaderboardController(ScoreboardController* scoreboardController, Inventory::InventoryController& inventory,
                        std::function<bool()> canPost)
      : m_scoreboardController(scoreboardController), m_inventory(inventory), m_canPost(std::move(canPost)) {}

  // Hears of every finished board on which the player has a place, once; again only while FindRank has no answer.
  using ResultsListener =
      std::function<void(const LeaderboardDefinition& leaderboard, int rank, const std::string& entityData)>;
  void RegisterListener(ResultsListener listener) { m_listeners.push_back(std::move(listener)); }
  // Scores that are still here go first, such as those of a day without a network: they count until somebody has heard
  // how the board ended.
  void CheckForLeaderboardResults(const std::string& userID);
  // What is paid stands in the tables. Where the service's haven't come, an event may be missing that is over by now:
  // so results wait for the next start, and none is told to nobody.
  bool KnowsPrizes = true;
  // For a prize that depends on a second rank, too: that of a club or a team on a board of its own. The result is kept
  // with the player's items until that is known, so the next check, in whatever run of the game, asks again. The call
  // never comes for one without a rank, and what it changes is saved. A listener that asks here has taken the result.
  void FindRank(const LeaderboardDefinition& result, int rank, const LeaderboardDefinition& second,
                const std::string& entityID, std::function<void(int secondRank)> onRank);
  // To the player's own inbox. The inventory is to be saved in the same frame.
  std::function<void(const LeaderboardPrize& prize)> SendPrize;

  bool CanPostToLeaderboards() override { return m_canPost(); }
  // Adds to the entity's score; it arrives, and counts once.
  void PostEvent(const LeaderboardDefinition& definition, const std::string& entityID, const std::string& entityData,
                 int value) override {
    m_scoreMail.Send(definition, entityID, entityData, value);
  }

  // Whether somebody has scores that he will post as soon as he knows where.
  std::function<bool()> AwaitsScores;
  bool IsPosting() const { return m_scoreMail.IsBusy() || (AwaitsScores && AwaitsScores()); }
  void Update(float deltaTime) override;

  using Definitions = std::vector<LeaderboardDefinition>;
  // By entity id, the boards in the order in which they were asked for; empty without an answer.
  using OnEntries = std::function<void(const std::map<std::string, std::vector<Leaderboard>>& results)>;
  void QueryEntriesForLeaderboards(const Definitions& leaderboards, const std::vector<std::string>& entityIDs,
                                   OnEntries onComplete, ScoreboardRows rows = DefaultRows,
                                   double cacheDuration = ScoreboardController::DefaultCacheDuration);
  // How many there are on each board, by its name; empty while the player takes part in none.
  void QueryTotalEntitiesForLeaderboards(const Definitions& leaderboards, ScoreboardController::OnTotals onComplete);

 private:
  struct OpenResult {
    std::string name, source;  // of the board
    int rank = 0;
    JSON_RECORD(OpenResult, name, source, rank)
  };
  struct PaidBoard {
    std::string name;
    int end = 0;
    JSON_RECORD(PaidBoard, name, end)
  };
  void AskForResults(const std::string& userID);
  void Tell(const LeaderboardDefinition& leaderboard, int rank, const std::string& entityData) const;
  bool NotePaid(const ScoreboardDefinition& board);  // false when that has been done
  bool Settle(const std::string& name);              // the same

  ScoreboardController* const m_scoreboardController;
  Inventory::InventoryController& m_inventory;
  const std::function<bool()> m_canPost;
  std::vector<ResultsListener> m_listeners;
  const Inventory::KeptNotes<std::vector<OpenResult>> m_open{m_inventory, "open_results", "results"};
  // A clock that was wrong for one start brings back old boards, or brings today's too early. The names hold the
  // period.
  const Inventory::KeptNotes<std::vector<PaidBoard>> m_paid{m_inventory, "paid_boards", "boards"};
  ScoreMail m_scoreMail{m_scoreboardController, m_inventory};
  std::string m_waitsForResults;  // the player, while his scores are on their way
  std::set<std::string> m_asked;  // those whose second rank is being asked for
  bool m_isTaken = false;         // the result that is being told
};
