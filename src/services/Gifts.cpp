// The older service for messages between players. Each recipient has a copy of his own for a week.
#include "engine/base/Guid.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Words.h"

namespace services {

namespace {

struct Gift {
  std::string creatorID, senderName, subject, message, msgType, data;
  std::vector<std::string> toEntityIDs;
  JSON_RECORD(Gift, creatorID, senderName, subject, message, msgType, data, toEntityIDs)
};
struct Marks {
  std::string userId;
  std::vector<std::string> messageIds;
  JSON_RECORD(Marks, userId, messageIds)
};

// Both the service's reads and its writes pass through here before they touch the table, since the
// player in a request is only what the caller claims.
void CheckPlayer(Server& server, const Call& call, const std::string& named) {
  if (PlayerOf(server, call) != named) throw ServiceError(403, "players may call for themselves only");
}

// All checks come before the first insertion, so a refused gift leaves no row with any recipient.
Reply Send(Server& server, const Call& call) {
  auto gift = call.Body<Gift>();
  CheckPlayer(server, call, gift.creatorID);
  if (gift.toEntityIDs.empty()) throw ServiceError(400, "the gift has no recipient");
  CheckNote(gift.data);
  gift.senderName = Cut(gift.senderName, kSenderLetters);
  gift.subject = Cut(gift.subject, kTextLetters);
  gift.message = Cut(gift.message, kTextLetters);
  constexpr int kWeek = 604800;
  // Each copy gets its own id and its own marks, so one recipient's reading doesn't show with
  // another. A player who is named twice gets two copies.
  for (auto& player : gift.toEntityIDs)
    server.GetDatabase().Run(
        "INSERT INTO gifts (id, player, sender, sender_name, subject, text, type, data, ends, is_read, is_seen)"
        " VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, 0, 0)",
        {engine::NewGuid(), player, gift.creatorID, gift.senderName, gift.subject, gift.message, gift.msgType,
         gift.data, server.Time() + kWeek});
  return {};
}

// A gift disappears from the list in the second that its end is reached: sent at 1000, it ends at
// 605800 and is last listed at 605799. The row itself stays in the table. The numbers given to
// Text and Int follow the order of the SELECT.
Reply List(Server& server, const Call& call) {
  const std::string& player = call.Field("userId");
  CheckPlayer(server, call, player);
  engine::JsonValue gifts = engine::JsonValue::array();
  for (auto& row : server.GetDatabase().Run("SELECT id, sender, sender_name, subject, text, type, data, ends, is_read,"
                                            " is_seen FROM gifts WHERE player = ? AND ends > ? ORDER BY rowid",
                                            {player, server.Time()}))
    gifts.push_back({{"id", row.Text(0)},
                     {"from", row.Text(1)},
                     {"to", player},
                     {"senderName", row.Text(2)},
                     {"subject", row.Text(3)},
                     {"message", row.Text(4)},
                     {"msgType", row.Text(5)},
                     {"data", row.Text(6)},
                     {"expiration", row.Int(7)},
                     {"isRead", row.Int(8) != 0},
                     {"isSeen", row.Int(9) != 0}});
  return engine::JsonText({{"messages", gifts}});
}

}  // namespace

void AddGifts(Server& server) {
  auto& database = server.GetDatabase();
  database.Run(
      "CREATE TABLE IF NOT EXISTS gifts (id TEXT PRIMARY KEY, player TEXT, sender TEXT, sender_name TEXT, subject TEXT,"
      " text TEXT, type TEXT, data TEXT, ends INTEGER, is_read INTEGER, is_seen INTEGER)");
  server.On("GET", "/inbox/get_gifts", [&](const Call& call) { return List(server, call); });
  server.On("POST", "/inbox/send_gifts", [&](const Call& call) { return Send(server, call); });
  // A placeholder can't stand for a column, so the name is pasted into the statement; it must come
  // from literals such as the two below, never from a call. The handler captures it by value
  // because the parameter is gone when mark returns.
  auto mark = [&](const char* path, std::string column) {
    server.On("POST", path, [&, column](const Call& call) -> Reply {
      const auto marks = call.Body<Marks>();
      CheckPlayer(server, call, marks.userId);
      // The condition on the player keeps a caller from marking a gift of somebody else: such an
      // id, like an unknown one, matches no row and is passed over without an error.
      for (auto& id : marks.messageIds)
        database.Run("UPDATE gifts SET " + column + " = 1 WHERE id = ? AND player = ?", {id, marks.userId});
      return {};
    });
  };
  mark("/inbox/mark_gifts_as_read", "is_read");
  mark("/inbox/mark_gifts_as_seen", "is_seen");
}

}  // namespace services
