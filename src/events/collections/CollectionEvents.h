#pragma once
#include <set>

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
  std::shared_ptr<CollectionEvent> GetUnclaimedCollectionEvent();  // the first active one with a prize to redeem
  void DownloadAssetBundles() override;
  std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) override;

  // Whether the event's popup was shown in this run.
  bool HasSeenPopup(const CollectionEvent& event) const { return m_viewedEventPopups.contains(event.m_reference); }
  void UpdatePopupViewed(const CollectionEvent& event) { m_viewedEventPopups.insert(event.m_reference); }

 protected:
  std::shared_ptr<CollectionEvent> Create(const std::string& reference) override;

 private:
  void PayUserPrize(const LeaderboardDefinition& leaderboard, int rank);
  void PayClubPrize(const LeaderboardDefinition& leaderboard, int rank);

  std::set<std::string> m_viewedEventPopups;
};
