#pragma once
#include "economy/signals/SignalsAndStorageController.h"
#include "events/collections/CollectionEvent.h"
#include "events/live/EventDepotController.h"

// All collection events. It also posts redeemed points to the boards of their events, and pays the boards' prizes.
class CollectionEvents : public EventDepotController<RDCollectionEvent, CollectionEvent>,
                         public ISignalsAndStorageListener {
 public:
  CollectionEvents(CasualGame& game, CasualDataStoreController* dataStoreController);
  std::shared_ptr<CollectionEvent> Get(const std::string& reference) override;
  std::vector<std::shared_ptr<CollectionEvent>> GetAllCollections() { return GetEvents(); }  // active or not
  void DownloadAssetBundles() override;
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;

 protected:
  std::shared_ptr<CollectionEvent> Create(const std::string& reference) override;

 private:
  void PayUserPrize(const LeaderboardDefinition& leaderboard, int rank);
  void PayClubPrize(const LeaderboardDefinition& leaderboard, int rank);
};
