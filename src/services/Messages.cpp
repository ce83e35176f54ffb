// Players' inboxes. Each recipient has a copy of his own, which is listed until he has read it or its time is over. Who
// sent it is known from his token; what comes from the people behind the services has no sender.
#include "services/Messages.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/NewDay.h"
#include "engine/base/DateTime.h"
#include "engine/base/Guid.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Words.h"

namespace services {

namespace {

using engine::JsonValue;

constexpr const char* kGift = "p2p_gift_message";  // to a friend; to himself it is a thank-you for an invitation

struct Letter {
  std::string sender_name;
  std::vector<std::string> user_ids_to;
  std::string type, message, subject, data;
  int ttl = 0;  // seconds
  JSON_RECORD(Letter, sender_name, user_ids_to, type, message, subject, data, ttl)
};
struct Letters {
  std::vector<Letter> messages;
  JSON_RECORD(Letters, messages)
};

// Nobody gets two gifts of a friend in a day: his devices don't know of each other's, nor does a game that ended before
// it had noted one. The day turns when players get new ones to send. Whether that is in summer or in winter, only their
// devices know, so both hours begin a day here: no gift is dropped that a device was free to send.
bool HasGiftOfToday(Server& server, const std::string& player, const std::string& sender) {
  constexpr int kHour = 3600, kDay = 24 * kHour;
  std::int64_t begin = 0;
  for (const int hour : {kNewDayInSummer, kNewDayInWinter})
    begin = std::max(begin, server.Time() - (server.Time() - hour * kHour) % kDay);
  return !server.GetDatabase()
              .Run("SELECT 1 FROM messages WHERE player = ? AND sender = ? AND type = ? AND created > ?",
                   {player, sender, kGift, begin})
              .empty();
}

void Post(Server& server, const std::string& sender, Letter letter) {
  constexpr int kMonth = 30 * 86'400;  // seconds
  if (letter.user_ids_to.empty()) throw ServiceError(400, "the message has no recipient");
  if (letter.ttl <= 0) throw ServiceError(400, "the message has no \"ttl\"");
  CheckNote(letter.data);
  letter.ttl = std::min(letter.ttl, kMonth);
  letter.type = Cut(letter.type, kSenderLetters);
  letter.sender_name = Cut(letter.sender_name, kSenderLetters);
  letter.subject = Cut(letter.subject, kTextLetters);
  letter.message = Cut(letter.message, kTextLetters);
  for (auto& recipient : letter.user_ids_to) {
    const std::string player = FindPlayer(server, recipient);
    if (letter.type == kGift && player != sender && HasGiftOfToday(server, player, sender)) continue;
    server.GetDatabase().Run(
        "INSERT INTO messages (id, player, sender, sender_name, type, subject, text, data, ttl, created, is_read)"
        " VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, 0)",
        {engine::NewGuid(), player, sender, letter.sender_name, letter.type, letter.subject, letter.message,
         letter.data, letter.ttl, server.Time()});
  }
}

JsonValue Unread(Server& server, const std::string& player) {
  JsonValue messages = JsonValue::array();
  for (auto& row :
       server.GetDatabase().Run("SELECT id, sender, sender_name, type, subject, text, data, ttl, created FROM messages"
                                " WHERE player = ? AND NOT is_read AND created + ttl > ? ORDER BY rowid",
                                {player, server.Time()})) {
    JsonValue message = {{"id", row.Text(0)},      {"read", false},
                         {"subject", row.Text(4)}, {"text", row.Text(5)},
                         {"type", row.Text(3)},    {"ttl", row.Int(7)},
                         {"data", row.Text(6)},    {"created_at", engine::DateTime::FromUnix(row.Int(8)).ToIso()}};
    if (!row.Text(1).empty()) message["user_from"] = {{"id", row.Text(1)}, {"name", row.Text(2)}};
    messages.push_back(std::move(message));
  }
  return messages;
}

}  // namespace

// The game knows these sentences in all its languages.
void Welcome(Server& server, const std::string& player) {
  constexpr int kMonth = 30 * 86'400;
  Post(server, "",
       {.user_ids_to = {player},
        .type = "inbox_reward_message",
        .message = "For your first Golden Box",
        .subject = "Welcome to Lumora!",
        .data = engine::JsonText({{"qty", 1}, {"item", "gacha_ticket"}, {"src", "welcome"}}),
        .ttl = kMonth});
}

void AddMessages(Server& server) {
  auto& database = server.GetDatabase();
  database.Run(
      "CREATE TABLE IF NOT EXISTS messages (id TEXT PRIMARY KEY, player TEXT, sender TEXT, sender_name TEXT, type TEXT,"
      " subject TEXT, text TEXT, data TEXT, ttl INTEGER, created INTEGER, is_read INTEGER)");
  database.Run("CREATE INDEX IF NOT EXISTS messages_of_players ON messages (player, is_read)");

  server.On("GET", "/messages", [&](const Call& call) -> Reply {
    const std::string player = PlayerOf(server, call);
    return engine::JsonText({{"user_id", player}, {"messages", Unread(server, player)}});
  });
  server.On("POST", "/messages", [&](const Call& call) -> Reply {
    Post(server, PlayerOf(server, call), call.Body<Letter>());
    return {};
  });
  server.On("POST", "/messages/bulk", [&](const Call& call) -> Reply {
    const std::string sender = PlayerOf(server, call);
    const auto letters = call.Body<Letters>().messages;
    for (auto& letter : letters) Post(server, sender, letter);
    return {};
  });
  server.On("POST", "/messages/{id}/read", [&](const Call& call) -> Reply {
    const std::string player = PlayerOf(server, call);
    if (database.Run("SELECT 1 FROM messages WHERE id = ? AND player = ?", {call.Field("id"), player}).empty())
      throw ServiceError(404, "there is no such message", 404);
    database.Run("UPDATE messages SET is_read = 1 WHERE id = ?", {call.Field("id")});
    return {};
  });
  server.On(
      "POST", "/control/message",
      [&](const Call& call) -> Reply {
        Post(server, "", call.Body<Letter>());
        return {};
      },
      Server::Access::Control);
}

}  // namespace services
