#pragma once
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
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;
  void DownloadAssetBundles() override;

 private:
  void Post(TeamLeaderboardEvent& event, int points);
};
