// Who plays for which team. Whoever was given one in an event's iteration keeps it.
#include "services/Endpoints.h"
#include "services/Players.h"

namespace services {

namespace {

struct TeamEvent {
  std::string eventId;
  std::int64_t expireTime = 0, endTime = 0;
  std::string strategy;
  std::int64_t teamCount = 0, maxEntityCount = 0;
  JSON_RECORD(TeamEvent, eventId, expireTime, endTime, strategy, teamCount, maxEntityCount)
};
struct Assignment {
  TeamEvent eventInfo;
  std::string userId;
  JSON_RECORD(Assignment, eventInfo, userId)
};

// The smallest team; or the first that isn't full, as long as there is one.
std::int64_t ChooseTeam(engine::Database& database, const TeamEvent& event) {
  std::int64_t smallest = 0, least = INT64_MAX;
  for (std::int64_t team = 0; team < event.teamCount; ++team) {
    const auto rows = database.Run("SELECT count(*) FROM teams WHERE event = ? AND team = ?", {event.eventId, team});
    const std::int64_t count = rows[0].Int(0);
    if (event.strategy == "FILL_IN" && count < event.maxEntityCount) return team;
    if (count < least) smallest = team, least = count;
  }
  return smallest;
}

}  // namespace

void AddTeams(Server& server) {
  auto& database = server.GetDatabase();
  database.Run(
      "CREATE TABLE IF NOT EXISTS teams (event TEXT, player TEXT, team INTEGER, expires INTEGER,"
      " PRIMARY KEY (event, player))");
  server.On("POST", "/team/api/teams/assign", [&](const Call& call) -> Reply {
    const std::string player = PlayerOf(server, call);
    const auto [event, asked] = call.Body<Assignment>();
    if (asked != player) throw ServiceError(403, "players may ask for themselves only");
    if (event.eventId.empty() || event.teamCount < 1) throw ServiceError(400, "the event has no id, or no teams");
    if (event.endTime < server.Time()) throw ServiceError(409, "the event is over", 1);
    database.Run("DELETE FROM teams WHERE expires < ?", {server.Time()});
    const auto find = [&] {
      return database.Run("SELECT team FROM teams WHERE event = ? AND player = ?", {event.eventId, player});
    };
    auto team = find();
    const bool isNew = team.empty();
    if (isNew) {
      database.Run("INSERT INTO teams VALUES (?, ?, ?, ?)",
                   {event.eventId, player, ChooseTeam(database, event), event.expireTime});
      team = find();
    }
    return engine::JsonText(
        {{"eventId", event.eventId}, {"teamIndex", team[0].Int(0)}, {"userId", player}, {"newAssignment", isNew}});
  });
}

}  // namespace services
