/*
 * Keeps each prize letter in the inventory's notes until the inbox is known to hold it. Send
 * writes the letter down and marks it due, Update posts due letters once the notes are safe, and
 * the reply or a later list of messages settles it through OnArrival. The letter's id ties these
 * steps together: it is in the notes, in m_due, in m_tooEarly and in the posted data.
 */
#include "events/boards/PrizeMail.h"

#include <algorithm>
#include <limits>

#include "core/JSONHelper.h"
#include "core/VexoTimer.h"
#include "engine/base/Guid.h"
#include "engine/base/Log.h"

namespace {

constexpr std::size_t kMostLetters = 50;  // a service that takes none for months shall not fill the player's file
constexpr float kRetry = 10;              // seconds
// No query number exceeds this, so a letter still being posted is neither posted again nor judged
// missing by a list.
constexpr int kUnderWay = std::numeric_limits<int>::max();

}  // namespace

PrizeMail::PrizeMail(PlatformInbox& inbox, Inventory::InventoryController& inventory, std::function<bool()> isOnline,
                     Announce announce)
    : m_inbox(inbox), m_inventory(inventory), m_isOnline(std::move(isOnline)), m_announce(std::move(announce)) {
  m_inbox.OnMessages(engine::Bind(this, [this] { SettleLetters(); }));
}

void PrizeMail::Send(PrizeLetter letter) {
  letter.id = engine::NewGuid();
  auto letters = m_letters.Read();
  // The oldest letter makes room: with 50 kept, the new one leaves 50 again.
  if (letters.size() >= kMostLetters) letters.erase(letters.begin());
  letters.push_back(letter);
  m_letters.Write(letters);
  m_due.insert(letter.id);
}

// A device that no longer holds the inventory finds prizes that another has sent, or will send.
void PrizeMail::Update(float deltaTime) {
  VexoController::Update(deltaTime);
  if (m_due.empty() || !m_letters.IsSafe()) return;
  // Emptied before posting, so that an id which becomes due meanwhile waits for the next update
  // instead of being lost.
  const auto due = std::exchange(m_due, {});
  // Only letters still in the notes are posted; an id whose letter has been settled since then
  // falls away here.
  for (auto& letter : m_letters.Read())
    if (due.contains(letter.id)) Post(letter);
}

void PrizeMail::Post(const PrizeLetter& letter) {
  if (m_tooEarly[letter.id] == kUnderWay) return;
  m_tooEarly[letter.id] = kUnderWay;
  const BoardPrizeMessageData data{letter.prize, letter.id, letter.rank};
  m_inbox.PostMessage({m_inventory.GetUserID()}, letter.sender, letter.subject, letter.text, engine::ToJson(data),
                      BoardPrizeMessageData::dataType,
                      engine::Bind(this, [this, letter](PlatformInboxResponseCode code, bool wasRefused) {
                        // A list asked for up to now may have been made before the letter came. If
                        // the last query is 7, list 7 proves nothing, and only list 8 can show
                        // that it is missing.
                        m_tooEarly[letter.id] = m_inbox.GetLastQuery();
                        if (code == PlatformInboxResponseCode::OK) return OnArrival(letter);
                        // Offline it never left. Otherwise the next list of messages tells whether it has arrived.
                        if (wasRefused && !m_isOnline())
                          return VexoTimer::SetTimeout(this, kRetry, [this, id = letter.id] { m_due.insert(id); });
                        engine::LogError("Error sending inbox leaderboard msg for: {}", letter.prize.src);
                      }));
}

void PrizeMail::SettleLetters() {
  bool isDue = false;
  for (auto& letter : m_letters.Read()) {
    const bool hasArrived = std::ranges::any_of(m_inbox.GetMessages(), [&](auto& message) {
      return message->msgData.type == BoardPrizeMessageData::dataType &&
             JSONHelper::Parse<BoardPrizeMessageData>(message->msgData.data).id == letter.id;
    });
    if (hasArrived) {
      OnArrival(letter);
    } else if (m_inbox.GetShownQuery() > m_tooEarly[letter.id]) {
      // After a restart m_tooEarly has no entry and yields 0, so a list with a higher number that
      // lacks the letter makes it due again.
      isDue |= m_due.insert(letter.id).second;
    }
  }
  if (isDue) m_letters.Write(m_letters.Read());  // whether this device still holds the inventory is found out by it
}

void PrizeMail::OnArrival(const PrizeLetter& letter) {
  auto letters = m_letters.Read();
  // The reply and a list can both report the same letter. Whoever comes second finds nothing to
  // erase, so it is announced once.
  if (!std::erase_if(letters, [&](auto& other) { return other.id == letter.id; })) return;
  m_letters.Write(letters);
  if (letter.isAnnounced) m_announce(letter);
}
