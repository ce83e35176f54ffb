// Gifts between players, and those for invitations. They travel as messages, and whoever opens one gets its reward.
//
//   auto gift = m_gifts->GetActiveGiftsOfType(RDGift::GiftType::P2P).at(0);
//   gift->Send({friendId}, "A gift", "Good luck!", [](bool sent) { ... }, "Amara");
#pragma once
#include "bonuses/gifts/MessageRewards.h"
#include "bonuses/gifts/SentGiftsInventoryItem.h"
#include "economy/inventory/MetadataItem.h"
#include "refdata/DepotController.h"
#include "refdata/records/SocialRecords.h"
#include "refdata/rewards/RewardGroup.h"

class CasualGame;
class Gifts;

class Gift {
 public:
  static constexpr int DEFAULT_GIFT_TTL = 172800;  // seconds: 2 days
  using OnSent = std::function<void(bool isSent)>;

  Gift(std::shared_ptr<const RDGift> giftData, const Gifts& gifts);
  const std::string& GetReference() const { return m_giftData->reference; }
  int GetReceiveLimit() const { return m_giftData->receiveLimit; }
  int GetSendLimit() const { return m_sendLimit; }
  bool IsActive() const;
  std::optional<RewardGroup> GetScaledRewardGroup(int level) const;

  // To all of them or, when one has had his gift today, to nobody.
  void Send(const std::vector<std::string>& userIds, const std::string& subject, const std::string& message,
            OnSent onComplete, const std::string& senderName, int ttl = DEFAULT_GIFT_TTL) const;
  bool CanSendGift(const std::string& userId) const;
  bool IsOnTheWay(const std::string& userId) const;  // sent, and not answered yet
  bool WasSentTo(const std::string& userId) const;   // since the last reset

  void Claim(const PlatformInboxMessage& message, int currentLevel, MessageRewards::OnPaid onComplete = {}) const;
  bool IsBroughtBy(const PlatformInboxMessage& message) const;  // and by somebody who may send it

  int GetNumGiftsToSend() const;  // to how many more friends until the reset
  int GetNumGiftsSent() const { return m_sentGiftsTracker ? m_sentGiftsTracker->GetTotalSent() : 0; }
  int GetNumGiftsReceieved() const { return m_receivedGiftsTracker ? m_receivedGiftsTracker->GetTotal() : 0; }
  bool IsLimitReached() const { return GetNumGiftsReceieved() > GetReceiveLimit(); }  // for today
  int GetNumGiftsUnclaimed() const;
  int GetNumGiftsLeft() const;  // how many more the player may still receive
  void RefreshCounts(int currentTime, int nextResetTime) const;

 private:
  std::string CounterName() const { return m_giftData->giftItemToTrack + "_gifts_received_tracker"; }
  bool IsForFriends() const { return m_giftData->giftType == RDGift::GiftType::P2P; }

  const std::shared_ptr<const RDGift> m_giftData;
  const Gifts& m_gifts;
  const int m_sendLimit;                                               // a day
  std::shared_ptr<ReceivedGiftsInventoryItem> m_receivedGiftsTracker;  // both: none while the inventory isn't ready
  std::shared_ptr<SentGiftsInventoryItem> m_sentGiftsTracker;          // one for all gifts between friends
};

class Gifts : public DepotController {
 public:
  Gifts(CasualGame& game, CasualDataStoreController* dataStoreController, MessageRewards& messageRewards);

  std::shared_ptr<const Gift> Get(const std::string& reference) const;  // made anew each time; none without a record
  std::shared_ptr<const Gift> GetOf(const PlatformInboxMessage& message) const;  // none: the message brings no gift
  std::vector<std::shared_ptr<const Gift>> GetActiveGiftsOfType(RDGift::GiftType giftType) const;
  void ProcessGiftMessages();  // reads away what is beyond the day's limit, and gifts that there aren't any more
  // The unread ones without those: what isn't paid isn't offered.
  PlatformInbox::Messages GetMessagesToOpen() const;
  void RefreshSendAndReceiveCounts() const;
  static int GetResetHour();  // UTC
  int GetNextReset() const;   // Unix seconds; a day that began in summer time also ends by it

 private:
  friend class Gift;
  static constexpr int MAX_USER_SENT_TRAITS = 50;
  static constexpr const char* P2P_SHARED_SENT_GIFTS_TRACKER_NAME = "gift_tracker_item";
  int GetSendLimit() const;
  PlatformInbox::Messages FindUnpaidMessages() const;

  CasualGame& m_game;
  MessageRewards& m_messageRewards;
  // Friends whose gifts are on the way. They count towards the limit, also when the player has left the screen.
  const std::shared_ptr<std::multiset<std::string>> m_onTheWay = std::make_shared<std::multiset<std::string>>();
};
