// Leagues, in which clubs compete for a season. What a club wins goes to its members, the more the more each has
// brought in:
//
//   leagues->PostScore(EntityType::Club, points, "round", {});                       // for the club
//   leagues->PostScoreToInternalLeaderboard(EntityType::Club, points, "round", {});  // and for his part in it
//   leagues->QueryResults(EntityType::Club, {});                                     // once the season is over
//
// All of it needs a game that remembers seasons (CasualGame::LoadLeagueData). Without one there are no leagues. Such a
// game keeps them among the player's items, where his prizes are written down, too: both are saved together, so that
// whenever it ends, a season is paid once.
#pragma once
#include "events/leagues/LeagueServiceController.h"
#include "events/leagues/SeasonPrizes.h"
#include "refdata/DepotController.h"

class CasualGame;

class LeaguesController : public DepotController {
 public:
  static constexpr const char* LEAGUE_POINTS_ITEM = "league_points";  // for games that show them like any other item
  static constexpr const char* LEAGUE_INBOX_SUBJECT = "League Rewards";
  using OnDone = League::OnDone;

  LeaguesController(CasualGame& game, CasualDataStoreController* dataStoreController, std::string baseURL,
                    WebSend webHandler);
  void Initialize() override;
  void Update(float deltaTime) override;
  void Cleanup() override;

  bool IsReady() const;
  bool IsEnabled(EntityType entityType) const;                          // only clubs have leagues
  std::optional<std::string> GetEntityId(EntityType entityType) const;  // the player's club
  std::shared_ptr<League> GetCurrentLeague(EntityType entityType);      // none: there is no league now
  std::shared_ptr<League> GetLeague(const std::string& reference);
  std::string GetLeagueRefById(const std::string& leagueId) const;  // empty for one that the tables don't know
  void RefreshLeagueData(EntityType entityType);

  void PostScore(EntityType entityType, int value, const std::string& source, OnDone onComplete);
  // The same for a club that the player was in when he won them, which he may have left since.
  void PostScoreFor(const std::string& entityId, EntityType entityType, int value, const std::string& source,
                    LeagueServiceController::OnPosted onComplete, const std::string& key);
  // What is known of such a post, for games that report it in their own way.
  engine::JsonValue GetPostData(EntityType entityType, const std::string& source, int quantity, bool success) const;
  void PostScoreToInternalLeaderboard(EntityType entityType, int value, const std::string& source, OnDone onComplete,
                                      const std::string& key = "");
  using OnContributions = std::function<void(const std::optional<ContributionBoard>& board)>;
  void QueryInternalLeaderboard(const LeaderboardKey& key, int numTop, OnContributions onComplete);

  // Sends the player what he has won in the season that ended last, once. False also when there was nothing to send.
  void QueryResults(EntityType entityType, OnDone onComplete) { m_prizes.Send(entityType, std::move(onComplete)); }
  bool CheckForNewSeasonEndTime();  // true once for every season
  // Told once for each season in which the club had points, before all that belongs to it is saved.
  std::function<void(const SeasonResult& result)> OnSeasonOver;

  // ---------- for its leagues and prizes
  LeagueServiceController& Service() { return m_leagueService; }
  int Now() const;  // Unix seconds
  const std::shared_ptr<LeagueSavedData>& SavedData() const { return m_leagueSavedData; }
  std::shared_ptr<Alert> GetAlert(const std::string& reference) const;

 protected:
  void OnFreshTables() override;

 private:
  std::shared_ptr<League> FindCachedLeague(EntityType entityType) const;
  void LogLeaguePost(EntityType entityType, const std::string& source, int quantity, bool success);
  void LogInternalLeaderboardPost(EntityType entityType, const std::string& source, int quantity, const char* status,
                                  bool success, const ScoreboardDefinition* board);
  void PostToBoard(const LeaderboardKey& board, int value, const std::string& source, OnDone onComplete,
                   const std::string& key);

  CasualGame& m_game;
  LeagueServiceController m_leagueService;
  std::shared_ptr<LeagueSavedData> m_leagueSavedData;
  SeasonPrizes m_prizes;
  std::map<EntityType, std::shared_ptr<League>> m_cachedLeagues;
  std::map<EntityType, LeaderboardKey> m_cachedLeaderboardKeys;
};
