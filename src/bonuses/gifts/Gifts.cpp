/*
 * Sends gifts, works out what arriving ones are worth and holds both to their limits. Gift objects
 * are made on demand from the records; what outlasts them is in the inventory's trackers and in
 * the set of friends whose gifts are on the way. Claim settles the rewards and hands them to
 * MessageRewards, which counts the gift when it pays. FindUnpaidMessages divides the unread
 * messages: ProcessGiftMessages reads away what it finds, and GetMessagesToOpen offers the rest.
 */
#include "bonuses/gifts/Gifts.h"

#include <algorithm>
#include <map>

#include "accounts/inbox/MessageData.h"
#include "core/CasualGame.h"
#include "core/JSONHelper.h"
#include "core/NewDay.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/GameSettings.h"

using GiftType = RDGift::GiftType;

namespace {

bool IsGift(const PlatformInboxMessage& message) { return message.msgData.type == GiftMessageData::dataType; }
std::string GiftReference(const PlatformInboxMessage& message) {
  return JSONHelper::Parse<GiftMessageData>(message.msgData.data).giftReference;
}

}  // namespace

// The send limit is worked out from m_giftData, so that member must stay declared before
// m_sendLimit. The gift keeps a reference to its table and must not outlive it.
Gift::Gift(std::shared_ptr<const RDGift> giftData, const Gifts& gifts)
    : m_giftData(std::move(giftData)), m_gifts(gifts), m_sendLimit(IsForFriends() ? gifts.GetSendLimit() : 0) {
  auto& inventory = *gifts.m_game.m_inventory;
  m_receivedGiftsTracker = inventory.GetItem<ReceivedGiftsInventoryItem>(CounterName());
  if (IsForFriends())
    m_sentGiftsTracker = inventory.GetItem<SentGiftsInventoryItem>(Gifts::P2P_SHARED_SENT_GIFTS_TRACKER_NAME);
}

bool Gift::IsActive() const { return m_gifts.m_game.m_schedules->Get(m_giftData->eventScheduleReference)->IsActive(); }

// The first segment that fits the player decides the scale, so the order in the record matters.
// When none fits, the group comes back unscaled.
std::optional<RewardGroup> Gift::GetScaledRewardGroup(int level) const {
  auto& game = m_gifts.m_game;
  auto group = game.m_rewardGroups->Get(m_giftData->baseRewardGroupReference);
  if (!group) return {};
  for (auto& [segment, scaleSet] : m_giftData->segmentedScaleSets)
    if (game.m_userSegments->Evaluate(segment))
      return group->CreateScaledClone(game.m_scaleSets->Get(scaleSet).GetScalarForBoundsValue(level, 1));
  return group;
}

// ---------- sending

bool Gift::CanSendGift(const std::string& userId) const {
  // Without a sent tracker nothing is limited here, as with gifts for invitations.
  return !m_sentGiftsTracker || (GetNumGiftsToSend() > 0 && !WasSentTo(userId) && !IsOnTheWay(userId));
}

bool Gift::IsOnTheWay(const std::string& userId) const {
  return IsForFriends() && m_gifts.m_onTheWay->contains(userId);
}
bool Gift::WasSentTo(const std::string& userId) const {
  return m_sentGiftsTracker && m_sentGiftsTracker->IsUserRegistered(userId, m_sendLimit);
}
int Gift::GetNumGiftsToSend() const {
  // With a limit of 5, 2 sent and 1 on the way, 2 are left.
  return std::max(0, m_sendLimit - GetNumGiftsSent() - int(m_gifts.m_onTheWay->size()));
}

void Gift::Send(const std::vector<std::string>& userIds, const std::string& subject, const std::string& message,
                OnSent onComplete, const std::string& senderName, int ttl) const {
  if (!onComplete) onComplete = [](bool) {};
  if (!std::ranges::all_of(userIds, [this](auto& userId) { return CanSendGift(userId); })) return onComplete(false);
  // Entered before the post leaves, so that another Send made before the answer already counts
  // these friends.
  if (IsForFriends()) m_gifts.m_onTheWay->insert(userIds.begin(), userIds.end());
  // The callback holds the tracker and the set by shared pointer and doesn't capture this, because
  // the Gift may be gone when the answer comes.
  m_gifts.m_game.m_platformInbox->PostMessage(
      userIds, senderName, subject, message, engine::ToJson(GiftMessageData{.giftReference = GetReference()}),
      GiftMessageData::dataType,
      [sent = m_sentGiftsTracker, limit = m_sendLimit, userIds, onTheWay = m_gifts.m_onTheWay, onComplete](
          PlatformInboxResponseCode code, bool) {
        // Erasing by key would take out all equal entries, also those of another post that is
        // still unanswered.
        for (auto& userId : userIds) onTheWay->extract(userId);  // one of them
        const bool isSent = code == PlatformInboxResponseCode::OK;
        // Only now do the friends count as served; after a failure they are free to be sent to
        // again.
        if (isSent && sent) sent->RegisterUsers(userIds, limit);
        onComplete(isSent);
      },
      ttl);
}

// ---------- receiving

bool Gift::IsBroughtBy(const PlatformInboxMessage& message) const {
  // For a gift between friends the matching reference is enough. One for an invitation must also
  // name its sender and pass the check for this player.
  return IsGift(message) && GiftReference(message) == GetReference() &&
         (IsForFriends() || (message.msgData.user_from && message.IsTrusted(m_gifts.m_game.GetUserID())));
}

void Gift::Claim(const PlatformInboxMessage& message, int currentLevel, MessageRewards::OnPaid onComplete) const {
  if (!onComplete) onComplete = [](bool, auto&) {};
  // With a limit of 5, a count of 5 still lets a gift through and a count of 6 doesn't.
  if (!IsBroughtBy(message) || IsLimitReached()) return onComplete(false, {});
  const auto group = GetScaledRewardGroup(currentLevel);
  if (!group) return onComplete(false, {});
  // What is drawn by chance is drawn now, so that a second try brings no other.
  MessageRewards::Deltas rewards;
  for (auto& reward : group->Settle([this](auto& item) { return m_gifts.m_game.CanAwardItem(item); }).Rewards)
    VexoMath::AddTo(rewards, reward.ItemName, reward.GetQuantity());
  // The counter's name only travels along here. It is raised when the message has been marked and
  // the reward is paid, so a failed try uses up nothing of the limit.
  m_gifts.m_messageRewards.Pay({.message = message.msgData.id,
                                .event_name = "gifting",
                                .source_sink = GetReference(),
                                .rewards = std::move(rewards),
                                .giftCounter = CounterName()},
                               std::move(onComplete));
}

int Gift::GetNumGiftsUnclaimed() const {
  return int(std::ranges::count_if(m_gifts.m_game.m_platformInbox->GetUnreadMessages(),
                                   [this](auto& message) { return IsBroughtBy(*message); }));
}
// The count may pass the limit by one: that is how the daily pass over the messages judges, too.
int Gift::GetNumGiftsLeft() const {
  // With a limit of 5, 3 received and 1 unclaimed: 5 + 1 - 3 - 1 leaves 2.
  return std::max(0, GetReceiveLimit() + 1 - GetNumGiftsReceieved() - GetNumGiftsUnclaimed());
}

// Gifts for invitations are counted for good.
void Gift::RefreshCounts(int currentTime, int nextResetTime) const {
  if (!IsForFriends()) return;
  if (m_receivedGiftsTracker) m_receivedGiftsTracker->Refresh(currentTime, nextResetTime);
  if (m_sentGiftsTracker) m_sentGiftsTracker->Refresh(currentTime, nextResetTime, m_sendLimit);
}

// ---------- the table

Gifts::Gifts(CasualGame& game, CasualDataStoreController* dataStoreController, MessageRewards& messageRewards)
    : DepotController(dataStoreController, kRecordName<RDGift>), m_game(game), m_messageRewards(messageRewards) {}

std::shared_ptr<const Gift> Gifts::Get(const std::string& reference) const {
  const auto table = Data().Gifts();
  const auto record = table ? table->Get(reference) : nullptr;
  return record ? std::make_shared<const Gift>(record, *this) : nullptr;
}

// None also when the record is gone or the message fails the gift's own check, not just when it is
// no gift message.
std::shared_ptr<const Gift> Gifts::GetOf(const PlatformInboxMessage& message) const {
  const auto gift = IsGift(message) ? Get(GiftReference(message)) : nullptr;
  return gift && gift->IsBroughtBy(message) ? gift : nullptr;
}

std::vector<std::shared_ptr<const Gift>> Gifts::GetActiveGiftsOfType(GiftType giftType) const {
  std::vector<std::shared_ptr<const Gift>> gifts;
  const auto table = Data().Gifts();
  if (!table) return gifts;
  std::set<std::string> tracked;
  for (auto& record : table->GetDocuments()) {
    if (record->giftType != giftType || tracked.contains(record->giftItemToTrack)) continue;
    auto gift = std::make_shared<const Gift>(record, *this);
    if (!gift->IsActive()) continue;
    // Noted only once the gift is known to be active, so an inactive record doesn't hide a later
    // active one with the same tracked item.
    tracked.insert(record->giftItemToTrack);
    gifts.push_back(std::move(gift));
  }
  return gifts;
}

int Gifts::GetSendLimit() const {
  // A setting of 80 gives 50, and a missing one gives 0, which stops gifts between friends.
  return std::min(m_game.m_gameSettings->GetInt("p2p_gift_daily_send_limit", 0), MAX_USER_SENT_TRAITS);
}
int Gifts::GetResetHour() { return GetHourOfNewDay(); }
int Gifts::GetNextReset() const {
  const auto tracker = m_game.m_inventory->GetItem<SentGiftsInventoryItem>(P2P_SHARED_SENT_GIFTS_TRACKER_NAME);
  const int reset = tracker ? tracker->GetNextReset() : 0;
  // The tracker's own reset holds until it has passed. Without a tracker the 0 lies in the past,
  // and the next regular reset is taken.
  return reset >= m_game.GetTime() ? reset : m_game.m_time->GetNextResetTime(GetResetHour());
}

void Gifts::RefreshSendAndReceiveCounts() const {
  const int now = m_game.GetTime(), next = m_game.m_time->GetNextResetTime(GetResetHour());
  for (auto& gift : GetActiveGiftsOfType(GiftType::P2P)) gift->RefreshCounts(now, next);
}

// Those that expire first are paid first.
PlatformInbox::Messages Gifts::FindUnpaidMessages() const {
  // The counts must be fresh first, or those from before the reset would use up today's limit.
  RefreshSendAndReceiveCounts();
  auto messages = m_game.m_platformInbox->GetUnreadMessages();
  std::ranges::stable_sort(messages, {}, [](auto& message) { return message->expiration; });
  std::map<std::string, int> retained;
  // What stays in the list is what won't be paid. With a limit of 5 and 4 received, the first gift
  // passes with 4 + 0 and the second with 4 + 1; the third has 4 + 2 and stays.
  std::erase_if(messages, [&](auto& message) {
    if (!IsGift(*message)) return true;
    const auto gift = GetOf(*message);
    if (!gift) return false;
    int& count = retained[gift->GetReference()];
    return gift->GetNumGiftsReceieved() + count <= gift->GetReceiveLimit() && (++count, gift->IsActive());
  });
  return messages;
}

void Gifts::ProcessGiftMessages() {
  for (auto& message : FindUnpaidMessages()) {
    // The note goes before the mark. A note whose message is no longer listed would be paid by
    // MessageRewards as one that was opened.
    m_messageRewards.Forget(message->msgData.id);
    m_game.m_platformInbox->MarkMessageAsRead(message->msgData.id);
  }
}

PlatformInbox::Messages Gifts::GetMessagesToOpen() const {
  auto messages = m_game.m_platformInbox->GetUnreadMessages();
  const auto unpaid = FindUnpaidMessages();
  // Compares the entries themselves and not their ids, so both lists must come from the same inbox
  // objects. The inbox's order is kept.
  std::erase_if(messages, [&](auto& message) { return std::ranges::find(unpaid, message) != unpaid.end(); });
  return messages;
}
