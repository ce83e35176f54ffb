// An event in which points lie on the cards of a round and open one prize after another.
//
//   event->GetUnmergedPoints()             // won in rounds
//   auto paid = event->AddItems(100);      // moves up to 100 of them onto the path, and pays what they reach
//   event->GetMergedPoints()               // where the player stands on the path now
//
// Points are items of the inventory and count for one iteration of the event's schedule.
#pragma once
#include "economy/items/ItemView.h"
#include "events/boards/Leaderboard.h"
#include "events/boards/PrizedLeaderboard.h"
#include "events/collections/CollectionItem.h"
#include "events/collections/CollectionPath.h"
#include "events/collections/RewardDistributors.h"
#include "events/live/GameEvent.h"

class CollectionEvent : public GameEvent {
 public:
  using FinalizedRewards = std::vector<FinalizedReward>;
  static constexpr const char* COLLECTION_EVENT_USER_LEADERBOARD_SOURCE = "collection_user";
  static constexpr const char* COLLECTION_EVENT_CLUB_LEADERBOARD_SOURCE = "collection_club";
  static constexpr const char* COLLECTION_EVENT_CLUB_USER_LEADERBOARD_SOURCE = "collection_club_user";

  // All that its record names must be there.
  CollectionEvent(CasualGame& game, std::shared_ptr<const RDCollectionEvent> event);
  const std::shared_ptr<const RDCollectionEvent> m_event;
  const std::shared_ptr<const RDCollectionEventData> m_dataSet;
  const std::shared_ptr<const RDCollectionEventArt> m_art;  // how the event looks, and what its screen is called
  const std::shared_ptr<const RewardDistributor> m_rewardDistributor;

  // ---------- its time: points are handed out first, and can be redeemed until the event is over
  bool IsResourceActive(bool ignoreLevelGate = false) override;  // until it is over
  bool IsDisabled() const override;                              // until its art is here
  bool IsUnlocked() const override { return m_event->isFTUE || GameEvent::IsUnlocked(); }
  engine::DateTime ResourceEndTime() override;                                    // of the handing out
  bool IsActiveForMode(const std::string& modeReference, engine::DateTime time);  // whether its cards hold points then
  void SetTemporarySchedule(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension) override;
  void ReopenWindow();  // that a ticket has opened before the game was started again
  void DownloadAssetBundles() const;
  const std::string& GetStartNotification() const { return m_dataSet->startNotification; }
  const std::string& GetEndNotification() const { return m_dataSet->endNotification; }

  // ---------- points
  const std::string& GetUnmergedPointsReference() const { return m_unmergedPoints; }  // items
  const std::string& GetMergedPointsReference() const { return m_mergedPoints; }
  int GetUnmergedPoints() const;
  int GetMergedPoints() const;
  int GetNotificationCount() override;
  std::string GetSpecialText() override { return GetNotificationCount() > 0 ? "" : "Prizes Soon"; }
  bool HasUnclaimedPrizes();  // the points that aren't redeemed yet suffice for one
  CollectionPath GetPath();   // the same for a whole iteration
  // Redeems up to that many points and answers what they have won, in the order of the prizes. Nothing happens while
  // the event doesn't run.
  FinalizedRewards AddItems(int maximumItems);

  // ---------- prizes
  std::optional<RewardGroup> GetScaledTierRewards(int tier);     // none when the tables name none
  std::optional<RewardGroup> GetScaledTierVIPRewards(int tier);  // for players of a high VIP tier, on top
  bool CanEarnVIPRewards() const;
  std::string GetEventNameWithIteration();  // as what the player's inventory tells of them

  // ---------- the boards of those who have redeemed most
  bool HasUserLeaderboard() const;
  bool IsUserLeaderboardOpen();  // a ticket may let the player collect on after its end
  PrizedLeaderboard GetUserLeaderboard();
  bool HasClubLeaderboards() const;
  PrizedLeaderboard GetClubLeaderboard();  // the prizes are those of a member with a whole share
  float GetClubShare(int rankAmongMembers) const;
  LeaderboardDefinition GetMemberLeaderboard(const std::string& clubID);
  // As the player sees them: his own, or that of the clubs and that of his club's members. None without an answer.
  using OnLeaderboards = std::function<void(const std::vector<Leaderboard>& leaderboards)>;
  void GetUserLeaderboard(OnLeaderboards onComplete);
  void GetClubLeaderboards(OnLeaderboards onComplete);

 protected:
  void OnIterationChanged(int newIteration, int lastIteration) override;

 private:
  void OpenWindow(engine::DateTime startTime, engine::DateTime endTime, bool allowExtension);
  bool EnforceIterationTracking();
  FinalizedRewards PayTiers(const CollectionPath& path, int before, int after);
  std::shared_ptr<CollectionItem> GetItem() const;
  std::vector<int> GetTierCosts();
  float GetDays();
  int FindSegment() const;  // -1 for none
  const RDCollectionEventData::CollectionSegmentedScalar* GetSegment() const;
  int GetScaledPoints(int base);
  int GetScaledRewards(int base);
  int GetScaleVIPRewards(int base);

  const std::string m_unmergedPoints, m_mergedPoints;
  std::vector<RDCollectionEventData::CollectionEventTier> m_tiers;  // in the order of their numbers
  int m_openUntil = 0;                                              // by a ticket
};
