// Letters to support, and players who leave for good.
#include <fmt/format.h>

#include "services/Endpoints.h"
#include "services/Players.h"

namespace services {

namespace {

struct Case {
  std::string name, email, guid, category, subject, text, game_name, platform, version;
  JSON_RECORD(Case, name, email, guid, category, subject, text, game_name, platform, version)
};

Reply OpenCase(Server& server, const Call& call) {
  const auto letter = call.Body<Case>();
  for (auto* needed : {&letter.name, &letter.email, &letter.category, &letter.text})
    if (needed->empty()) throw ServiceError(400, "name, email, category and text are needed");
  if (letter.guid != PlayerOf(server, call)) throw ServiceError(403, "players may write for themselves only");
  auto& database = server.GetDatabase();
  database.Run("INSERT INTO support_cases (player, letter) VALUES (?, ?)", {letter.guid, engine::ToJson(letter)});
  return engine::JsonText(
      {{"caseId", std::to_string(database.Run("SELECT last_insert_rowid()")[0].Int(0))}, {"userId", letter.guid}});
}

// Every subsystem names the column "player" in which it keeps whose a row is, or "entity" where clubs have rows as
// well. Access tokens stay until they run out: the player's login may be taken away after this call.
void DeleteRowsOf(const std::string& player, engine::Database& database) {
  for (auto& table : database.Run("SELECT m.name, c.name FROM sqlite_master m JOIN pragma_table_info(m.name) c"
                                  " WHERE m.type = 'table' AND c.name IN ('player', 'entity')"
                                  " AND m.name != 'access_tokens'"))
    database.Run(fmt::format("DELETE FROM \"{}\" WHERE {} = ?", table.Text(0), table.Text(1)), {player});
}

// A device tells of its first start before it has a player.
void DeleteInstalls(const std::string& player, engine::Database& events) {
  events.Run(
      "DELETE FROM events WHERE player = '' AND event ->> '$.device.device_id' IN"
      " (SELECT event ->> '$.device.device_id' FROM events WHERE player = ?)",
      {player});
}

void Scrub(Server& server, const std::string& player) {
  DeleteInstalls(player, server.GetEvents());
  DeleteRowsOf(player, server.GetEvents());
  ForgetLogins(server, player);
  DeleteRowsOf(player, server.GetDatabase());
}

}  // namespace

void AddSupport(Server& server) {
  server.GetDatabase().Run(
      "CREATE TABLE IF NOT EXISTS support_cases (id INTEGER PRIMARY KEY, player TEXT, letter TEXT)");
  server.On("POST", "/feedback", [&](const Call& call) { return OpenCase(server, call); });
  server.On("POST", "/scrub", [&](const Call& call) -> Reply {
    if (call.Body().value("game_id", "").empty()) throw ServiceError(400, "the field \"game_id\" is missing");
    Scrub(server, PlayerOf(server, call));
    return {};
  });
}

}  // namespace services
