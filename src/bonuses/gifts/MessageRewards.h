// Pays out what messages bring: each once, whatever the network does and whenever the game ends.
//
// Before a message is marked as read, a note of what it brings is saved with the player's items, here and at the
// inventory service. The payment takes the note away in the same save. A note whose mark got no answer is settled by
// the next list of messages, on whatever device: once the message is gone from it, the mark has come through, and the
// reward is owed. Until then the player can open it again.
#pragma once
#include <set>

#include "accounts/inbox/PlatformInbox.h"
#include "economy/inventory/KeptNotes.h"
#include "economy/items/ItemView.h"

class MessageRewards : public VexoController {
 public:
  using Deltas = Inventory::InventoryController::Deltas;
  struct Claim {
    std::string message;  // its id
    std::string event_name, source_sink;
    Deltas rewards;
    std::string giftCounter = "";  // the item that counts such gifts; none for what is no gift
    std::string revision = "";     // the change of the service that was passed on by this message
    JSON_RECORD(Claim, message, event_name, source_sink, rewards, giftCounter, revision)
  };
  using OnPaid = std::function<void(bool isPaid, const std::vector<FinalizedReward>& rewards)>;
  using PayGroup = std::function<std::vector<FinalizedReward>(const RewardGroup& rewards, const std::string& event_name,
                                                              const std::string& source_sink)>;

  MessageRewards(PlatformInbox& inbox, Inventory::InventoryController& inventory, PayGroup payGift);
  void Update(float deltaTime) override;

  // What a message brings by itself. Nothing when somebody else has sent it, whatever it says.
  Deltas GetRewards(const PlatformInboxMessage& message) const;
  void Open(const PlatformInboxMessage& message, OnPaid onComplete = {});  // reads it, and pays for it
  void Pay(Claim claim, OnPaid onComplete);
  void Forget(const std::string& message);  // it is marked as read for another reason

  // What the service gives as a gift goes to the player's own inbox, and from there to the wallet.
  void PassOn(const Inventory::InventoryRevision& revision);

 private:
  struct Notes {
    std::vector<Claim> claims;
    std::vector<std::string> revisions;  // posted to the inbox; whether they have arrived isn't known yet
    std::vector<std::string> arrived;    // those that have, while the inventory service couldn't be told
    JSON_RECORD(Notes, claims, revisions, arrived)
  };
  struct Mark {
    std::string message;
    OnPaid onComplete;
  };
  void Send(const Mark& mark);
  void Post(const Inventory::InventoryRevision& revision);
  void WriteAndSave(const Notes& notes);                            // requests leave only once that is on the disk
  std::vector<FinalizedReward> PayOut(const std::string& message);  // takes the note away
  void SettleNotes();
  std::string GetRevision(const PlatformInboxMessage& message) const;
  void Consume(Notes& notes, const std::string& revision);  // it has arrived in the inbox

  PlatformInbox& m_inbox;
  Inventory::InventoryController& m_inventory;
  const PayGroup m_payGift;
  const Inventory::KeptNotes<Notes> m_notes{m_inventory, "inbox_notes", "notes"};
  std::vector<Mark> m_waiting;                      // for the inventory service to take their notes
  std::set<std::string> m_marks;                    // these and those under way, by message
  std::set<std::string> m_paid;                     // in this run: a list that is shown may be older than that
  std::vector<Inventory::InventoryRevision> m_due;  // gifts that wait for their notes, too
  std::set<std::string> m_posts;                    // these and those under way, by revision
};
