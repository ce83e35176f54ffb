// Prizes on their way to the player's own inbox. A letter is written down with his items, here and at the inventory
// service, before it leaves, and forgotten once it lies there. So each arrives, and only once, whatever the network
// does and whenever the game ends, also when another of his devices finds the same prize.
//
//   mail.Send({"Vexo", "Leaderboard Prize", "Well done!", {500, "coins", "castle_dream|daily|1780012800"}});
//   inventory.Save();   // in the same frame, together with what says that the prize was given
#pragma once
#include <array>
#include <functional>
#include <map>
#include <set>

#include "accounts/inbox/MessageData.h"
#include "accounts/inbox/PlatformInbox.h"
#include "core/VexoController.h"
#include "economy/inventory/KeptNotes.h"

// What was won, before it is written down in the player's language: English sentences and names.
struct LeaderboardPrize {
  struct Words {
    std::string sentence;
    std::array<std::string, 2> values = {};  // for its {0} and {1}
  };
  Words sender, subject, text;
  InboxRewardMessageData prize;
  bool isAnnounced = false;
  int rank = 0;  // the letter shows it
};

struct PrizeLetter {
  std::string sender, subject, text;
  InboxRewardMessageData prize;
  bool isAnnounced = false;  // the player is told that it lies in his inbox
  int rank = 0;
  std::string id = "";  // the mail gives it
  JSON_RECORD(PrizeLetter, sender, subject, text, prize, isAnnounced, rank, id)
};

class PrizeMail : public VexoController {
 public:
  using Announce = std::function<void(const PrizeLetter& letter)>;
  PrizeMail(PlatformInbox& inbox, Inventory::InventoryController& inventory, std::function<bool()> isOnline,
            Announce announce);
  void Send(PrizeLetter letter);  // leaves once the inventory service knows of it
  void Update(float deltaTime) override;

 private:
  void Post(const PrizeLetter& letter);
  void SettleLetters();  // with each list of messages
  void OnArrival(const PrizeLetter& letter);

  PlatformInbox& m_inbox;
  Inventory::InventoryController& m_inventory;
  const Inventory::KeptNotes<std::vector<PrizeLetter>> m_letters{m_inventory, "prize_letters", "letters"};
  const std::function<bool()> m_isOnline;
  const Announce m_announce;
  // By letters posted in this run: the last query of the inbox that can't tell yet whether they have arrived.
  std::map<std::string, int> m_tooEarly;
  std::set<std::string> m_due;  // letters that leave next
};
