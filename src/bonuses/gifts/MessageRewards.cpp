/*
 * Pays what inbox messages bring, once each, and turns inventory revisions into such messages. Pay
 * notes the claim, Update waits until the notes are safe, Send marks the message as read, and
 * PayOut trades the note for the reward; SettleNotes does so for notes left behind. A revision
 * goes from PassOn through Update to Post, and Consume crosses it off. The notes are saved with
 * the inventory, while m_marks, m_posts and the two queues know only what is under way now.
 */
#include "bonuses/gifts/MessageRewards.h"

#include <algorithm>

#include "accounts/inbox/MessageData.h"
#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "core/VexoMath.h"
#include "economy/inventory/MetadataItem.h"
#include "engine/base/Log.h"

using Inventory::InventoryRevision;

namespace {

// Carries the id of its revision, so that the message can be recognised in the inbox and the
// revision crossed off when it is opened.
struct RevisionGift : InboxRewardMessageData {
  std::string revision;
  JSON_RECORD_FROM(RevisionGift, InboxRewardMessageData, revision)
};

}  // namespace

MessageRewards::MessageRewards(PlatformInbox& inbox, Inventory::InventoryController& inventory, PayGroup payGift)
    : m_inbox(inbox), m_inventory(inventory), m_payGift(std::move(payGift)) {
  m_inbox.OnMessages(engine::Bind(this, [this] { SettleNotes(); }));
}

// ---------- what messages bring

MessageRewards::Deltas MessageRewards::GetRewards(const PlatformInboxMessage& message) const {
  Deltas rewards;
  auto add = [&](const std::string& item, int quantity) {
    if (!item.empty()) VexoMath::AddTo(rewards, item, quantity);
  };
  const auto& [type, data] = std::tie(message.msgData.type, message.msgData.data);
  // A message that fails the check brings nothing, but Pay can still mark it as read.
  if (data.empty() || !message.IsTrusted(m_inventory.GetUserID())) return rewards;
  if (type == InboxRewardData::data_type) {
    for (auto& reward : JSONHelper::Parse<InboxRewardData>(data).legacyRewards)
      add(reward.itemReference, reward.quantity);
  } else if (type == InboxRewardMessageData::dataType) {
    const auto reward = JSONHelper::Parse<InboxRewardMessageData>(data);
    add(reward.item, reward.qty);
  }
  return rewards;
}

std::string MessageRewards::GetRevision(const PlatformInboxMessage& message) const {
  const bool isGift = message.msgData.type == InboxRewardMessageData::dataType;
  return isGift && message.IsTrusted(m_inventory.GetUserID())
             ? JSONHelper::Parse<RevisionGift>(message.msgData.data).revision
             : "";
}

void MessageRewards::Open(const PlatformInboxMessage& message, OnPaid onComplete) {
  Pay({.message = message.msgData.id,
       .event_name = "inbox",
       .source_sink = message.msgData.subject,
       .rewards = GetRewards(message),
       .revision = GetRevision(message)},
      std::move(onComplete));
}

// ---------- paying once

void MessageRewards::Pay(Claim claim, OnPaid onComplete) {
  if (!onComplete) onComplete = [](bool, auto&) {};
  // Copied first, because the claim may be moved into the notes below.
  const std::string id = claim.message;
  if (!m_inventory.IsReadyForUse()) return onComplete(false, {});
  // Whoever opened it first gets it. The service takes a second mark like the first.
  if (m_paid.contains(id) || !m_marks.insert(id).second) return onComplete(false, {});
  if (!claim.rewards.empty()) {
    Notes notes = m_notes.Read();
    // A note from an earlier try stays as it is, so the rewards settled then are the ones that get
    // paid.
    if (std::ranges::find(notes.claims, id, &Claim::message) == notes.claims.end()) {
      notes.claims.push_back(std::move(claim));
      WriteAndSave(notes);
    }
    // Here the mark has to wait for the note, and Update sends it. Otherwise it leaves at once.
    if (m_inventory.HasServiceAnswered()) {
      m_waiting.push_back({id, std::move(onComplete)});
      return m_inventory.SendInventory();
    }
  }
  Send({id, std::move(onComplete)});
}

// What is paid on a device that no longer holds the inventory is lost with all else that was won there, and the gifts
// that it would send are sent by the one that holds it. So nothing leaves before the service has taken the note.
void MessageRewards::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (m_waiting.empty() && m_due.empty()) return;
  // Overtaken, the queues are emptied without waiting for the notes, since nothing will be sent
  // from them.
  const bool isOvertaken = !m_inventory.HasServiceAnswered();
  if (!isOvertaken && !m_notes.IsSafe()) return;
  // The queue is emptied before the callbacks run, so a Pay called from one of them joins a new
  // queue and not the one being walked.
  for (auto& mark : std::exchange(m_waiting, {})) {
    if (!isOvertaken) {
      Send(mark);
      continue;
    }
    m_marks.erase(mark.message);
    // Without this the note would be paid here once the message is gone from the list.
    Forget(mark.message);
    mark.onComplete(false, {});
  }
  for (auto& revision : std::exchange(m_due, {})) {
    if (isOvertaken) {
      // The note of the revision stays, but PassOn may take it up again.
      m_posts.erase(revision.id);
    } else {
      Post(revision);
    }
  }
}

void MessageRewards::Send(const Mark& mark) {
  m_inbox.MarkMessageAsRead(mark.message, engine::Bind(this, [this, mark](PlatformInboxResponseCode code) {
                              m_marks.erase(mark.message);
                              // PayOut runs before the callback, so the caller hears of rewards
                              // that are already booked.
                              if (code == PlatformInboxResponseCode::OK)
                                return mark.onComplete(true, PayOut(mark.message));
                              // After Unknown the note stays. If the message is later missing from
                              // the list, SettleNotes pays it; if it is still there, the next try
                              // finds the note.
                              engine::LogError("Error marking message as read");
                              // With a code of its own the service has refused the mark. Otherwise nobody knows.
                              if (code != PlatformInboxResponseCode::Unknown) Forget(mark.message);
                              mark.onComplete(false, {});
                            }));
}

std::vector<FinalizedReward> MessageRewards::PayOut(const std::string& message) {
  Notes notes = m_notes.Read();
  auto note = std::ranges::find(notes.claims, message, &Claim::message);
  // No note means no reward, or one already paid.
  if (note == notes.claims.end()) return {};
  const Claim claim = std::move(*note);
  // The note is taken out and written back before anything is booked, so a second call for the
  // same message finds nothing to pay.
  notes.claims.erase(note);
  m_paid.insert(message);
  Consume(notes, claim.revision);
  m_notes.Write(notes);

  std::vector<FinalizedReward> paid;
  engine::Guard("reward of a message", [&] {
    // Only gifts with a counter go through m_payGift and report what was paid; for other messages
    // the returned list stays empty.
    if (claim.giftCounter.empty()) {
      m_inventory.Transaction(claim.rewards, claim.event_name, claim.source_sink);
      return;
    }
    RewardGroup gift;
    for (auto& [item, quantity] : claim.rewards) gift.AddReward(item, quantity);
    if (auto counter = m_inventory.GetItem<ReceivedGiftsInventoryItem>(claim.giftCounter)) counter->IncrementTotal();
    paid = m_payGift(gift, claim.event_name, claim.source_sink);
  });
  m_inventory.Save();
  return paid;
}

void MessageRewards::Forget(const std::string& message) {
  Notes notes = m_notes.Read();
  if (std::erase_if(notes.claims, [&](auto& claim) { return claim.message == message; })) m_notes.Write(notes);
}

void MessageRewards::SettleNotes() {
  for (auto& claim : m_notes.Read().claims) {
    const bool isListed =
        std::ranges::any_of(m_inbox.GetMessages(), [&](auto& message) { return message->msgData.id == claim.message; });
    // A message that is no longer listed was read, so its reward is due. One whose mark is under
    // way is left to the answer in Send.
    if (!isListed && !m_marks.contains(claim.message)) PayOut(claim.message);
  }
}

void MessageRewards::WriteAndSave(const Notes& notes) {
  m_notes.Write(notes);
  m_inventory.Save();
}

// ---------- gifts of the service

void MessageRewards::PassOn(const InventoryRevision& revision) {
  // Only a value that is no integer is refused; 0 passes. The revision is then neither noted nor
  // consumed.
  if (!DictionaryExtensions::ToInt(revision.value))
    return engine::LogError("Error in inventory revision - value not an integer! : {}", revision.id);
  if (m_posts.contains(revision.id)) return;

  Notes notes = m_notes.Read();
  const bool isPosted = std::ranges::count(notes.revisions, revision.id);
  // Nobody heard what became of it, but what has arrived is listed until it is opened.
  if (isPosted && !m_inbox.IsComplete()) return;
  // Another device may have posted it, and never got to say so.
  const auto isThis = [&](auto& message) { return GetRevision(*message) == revision.id; };
  // An id in arrived belongs to a gift that got through before the service listed its revision.
  // Either way it is consumed now and not posted a second time.
  if (std::erase(notes.arrived, revision.id) || std::ranges::any_of(m_inbox.GetMessages(), isThis)) {
    std::erase(notes.revisions, revision.id);
    m_notes.Write(notes);
    return m_inventory.ConsumeRevision(revision.id);
  }
  if (!isPosted) notes.revisions.push_back(revision.id);
  WriteAndSave(notes);  // also one that is known: whether this device still holds the inventory is found out by it
  m_posts.insert(revision.id);
  // Update posts it when the note is safe.
  m_due.push_back(revision);
}

void MessageRewards::Post(const InventoryRevision& revision) {
  const std::int64_t value = DictionaryExtensions::ToInt(revision.value).value_or(0);
  const int owned = m_inventory.QuantityOfItem(revision.item_reference);
  // The bounds apply to what the player will own, and the gift carries the difference. Owning 90,
  // a value of 20 with an upper bound of 100 gives 110, cut to 100, so the gift is 10.
  int target = VexoMath::Sum(value, owned);
  if (revision.upper_bound && target > *revision.upper_bound) {
    target = *revision.upper_bound;
  } else if (revision.lower_bound && target < *revision.lower_bound) {
    target = *revision.lower_bound;
  }
  RevisionGift gift;
  // Widened before the sign changes, because the smallest int has no positive counterpart.
  gift.qty = VexoMath::Sum(target, -std::int64_t(owned));
  gift.item = revision.item_reference;
  gift.src = "inventory_revision";
  gift.revision = revision.id;
  m_inbox.PostMessage({m_inventory.GetUserID()}, "Vexo", "Thank you for playing Lumora!", "Gift from Lumora",
                      engine::ToJson(gift), InboxRewardMessageData::dataType,
                      engine::Bind(this, [this, id = revision.id](PlatformInboxResponseCode code, bool wasRefused) {
                        m_posts.erase(id);
                        // Read anew, because the notes may have changed while the post was under
                        // way.
                        Notes left = m_notes.Read();
                        if (code == PlatformInboxResponseCode::OK) {
                          Consume(left, id);
                        } else if (wasRefused) {
                          // With the id gone from the notes, the next PassOn treats the revision
                          // as new and posts it again.
                          std::erase(left.revisions, id);
                        }  // otherwise the next load will see
                        m_notes.Write(left);
                      }));
}

// Both the answer to the post and the opening of the message come here, and only the first finds
// the id. If the service doesn't list the revision yet, the id waits in arrived for PassOn. The
// caller has to write the notes afterwards.
void MessageRewards::Consume(Notes& notes, const std::string& revision) {
  if (!std::erase(notes.revisions, revision)) return;
  if (std::ranges::count(m_inventory.GetUnProcessedRevisions(), revision, &InventoryRevision::id)) {
    m_inventory.ConsumeRevision(revision);
  } else {
    notes.arrived.push_back(revision);
  }
}
