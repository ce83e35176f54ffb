#pragma once
#include "events/live/EventDepotController.h"
#include "events/teams/TeamLeaderboardEvent.h"

// Scores what players do for active team events, and pays when their boards are over.
class TeamLeaderboardEvents : public EventDepotController<RDTeamLeaderboardEvent, TeamLeaderboardEvent>,
                              public ISignalsAndStorageListener {
 public:
  TeamLeaderboardEvents(CasualGame& game, CasualDataStoreController* dataStoreController);
  std::vector<std::shared_ptr<TeamLeaderboardEvent>> GetAllLeaderboardEvents();  // none without leaderboards
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;
  void DownloadAssetBundles() override;
};
