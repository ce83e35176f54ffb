#pragma once
#include "economy/inventory/Outbox.h"
#include "events/live/EventDepotController.h"
#include "events/teams/TeamLeaderboardEvent.h"

// Scores what players do for active team events, and pays when their boards are over.
class TeamLeaderboardEvents : public EventDepotController<RDTeamLeaderboardEvent, TeamLeaderboardEvent>,
                              public ISignalsAndStorageListener {
 public:
  TeamLeaderboardEvents(CasualGame& game, CasualDataStoreController* dataStoreController);
  std::vector<std::shared_ptr<TeamLeaderboardEvent>> GetAllLeaderboardEvents();  // none without leaderboards
  // Whoever has a team already gets to know it again in a new run of the game, so that his rounds count at once.
  void RecallTeams();
  void Update(float deltaTime) override;
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;
  void DownloadAssetBundles() override;

 private:
  // Won by somebody who has a team, while the service hasn't said yet which.
  struct Points {
    std::string id, event;
    int iteration = 0, points = 0;
    ScoreboardDefinition board;  // of the teams: it outlasts the race, and newer tables
    bool Join(const Points& more);
    JSON_RECORD(Points, id, event, iteration, points, board)
  };
  using Tell = Inventory::Outbox<Points>::Tell;
  void PostOnceAssigned(const Points& won, const Tell& tell);
  void PostLate(const std::shared_ptr<TeamLeaderboardEvent>& event, const Points& won, const Tell& tell);
  void Post(TeamLeaderboardEvent& event, int points);
  void Post(const TeamLeaderboardEvent& event, const EventTeam& team, const TeamRace& race, int points);

  Inventory::Outbox<Points> m_unassigned;
};
