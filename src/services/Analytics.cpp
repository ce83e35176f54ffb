// What the game tells about itself, and what the other services know of players because of it.
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/Regulars.h"
#include "services/SocialNetwork.h"

namespace services {

namespace {

constexpr std::int64_t kDay = 86400, kKept = 60 * kDay;

struct SentEvent {
  struct User {
    std::string id;
    JSON_RECORD(User, id)
  };
  struct Info {
    std::string type, name;
    JSON_RECORD(Info, type, name)
  };
  std::string event_id;
  engine::DateTime event_time;
  bool server_time = false;
  User user;
  Info event_info;
  JSON_RECORD(SentEvent, event_id, event_time, server_time, user, event_info)
};

struct EventBatch {
  std::vector<engine::JsonValue> events;
  std::size_t Count = 0;
  JSON_RECORD(EventBatch, events, Count)
};

struct Metrics {
  struct Counter {
    std::string metric;
    double delta = 0;
    JSON_RECORD(Counter, metric, delta)
  };
  std::vector<Counter> counter_list;
  JSON_RECORD(Metrics, counter_list)
};

struct ProfileQuery {
  std::vector<std::string> fields, userIds;
  JSON_RECORD(ProfileQuery, fields, userIds)
};

void CheckApiKey(const Call& call) {
  auto key = call.headers.find("x-api-key");
  if (key == call.headers.end() || key->second.empty()) throw ServiceError(401, "the header \"x-api-key\" is missing");
}

// The file is looked through at each start, and a year of play would take longer than the game waits for it. So each
// new event takes two old ones of its player away, but never the first: since then he is here.
void ForgetOldEvents(Server& server, const std::string& player) {
  server.GetEvents().Run(R"(
      DELETE FROM events WHERE id IN
        (SELECT id FROM events WHERE player = ?1 AND time < ?2 AND time > (SELECT min(time) FROM events WHERE player = ?1)
         ORDER BY time LIMIT 2))",
                         {player, server.Time() - kKept});
}

// A device that hasn't heard our time yet may be wrong by years. What it tells has happened since the player is here.
std::int64_t TimeOf(Server& server, const SentEvent& sent) {
  if (sent.server_time) return sent.event_time.ToUnix();
  const std::int64_t now = server.Time(), told = sent.event_time.ToUnix();
  const auto first = server.GetEvents().Run("SELECT min(time) FROM events WHERE player = ?", {sent.user.id})[0];
  return first.IsNull(0) ? now : std::min(now, std::max(told, first.Int(0)));
}

void TakeEvents(Server& server, const Call& call) {
  auto& database = server.GetEvents();
  CheckApiKey(call);
  auto batch = call.Body<EventBatch>();
  if (batch.Count != batch.events.size()) throw ServiceError(400, "\"Count\" isn't the number of events");
  if (batch.Count > 20) throw ServiceError(400, "there are more than 20 events");
  database.Transact([&] {
    for (auto& event : batch.events) {
      std::string text = engine::JsonText(event);
      auto sent = engine::FromJson<SentEvent>(text);
      if (sent.event_id.empty()) throw ServiceError(400, "an event has no \"event_id\"");
      if (WasDeleted(server, sent.user.id)) continue;  // his last ones, or those of another device
      // One that was sent again, because our answer was lost, is there already.
      database.Run(
          "INSERT OR IGNORE INTO events (id, player, type, name, time, event) VALUES (?, ?, ?, ?, ?, ?)",
          {sent.event_id, sent.user.id, sent.event_info.type, sent.event_info.name, TimeOf(server, sent), text});
      ForgetOldEvents(server, sent.user.id);
    }
  });
}

// Its points in time are milliseconds. Each part finds its few rows by an index: there are tens of thousands.
engine::JsonValue Spending(Server& server, const std::string& player) {
  auto row = server.GetEvents().Run(R"(
      WITH mine AS NOT MATERIALIZED (SELECT * FROM events WHERE player = ?1),
           bought AS (SELECT time, json_extract(event, '$.event_info.data.usd_price') AS spent FROM mine
                      WHERE type = 'iap' AND name = 'response' AND time >= ?3
                            AND json_extract(event, '$.event_info.data.status') = 'success')
      SELECT (SELECT total(spent) FROM bought WHERE time >= ?2), (SELECT total(spent) FROM bought),
             (SELECT count(DISTINCT time / 86400) FROM mine WHERE time >= ?2),
             (SELECT count(spent) FROM bought WHERE time >= ?2),
             (SELECT count(DISTINCT time / 86400) FROM mine WHERE type = 'match' AND name = 'start' AND time >= ?2),
             ifnull(1000 * (SELECT max(time) FROM mine WHERE type = 'application' AND name = 'open'), -1),
             ifnull(1000 * (SELECT min(time) FROM mine), -1))",
                                    {player, server.Time() - 7 * kDay, server.Time() - 30 * kDay})[0];
  return {{"total_spend_7d", row.Real(0)},  {"total_spend_30d", row.Real(1)},       {"num_days_active_7d", row.Int(2)},
          {"num_purchases_7d", row.Int(3)}, {"num_days_with_match_7d", row.Int(4)}, {"last_login", row.Int(5)},
          {"install_date", row.Int(6)}};
}

// As the social network knows him. What the game tells about him is no proof.
engine::JsonValue Profile(Server& server, const std::string& player, const std::vector<std::string>& fields) {
  const auto* regular = FindRegular(player);
  const auto person = FindPerson(server.GetDatabase(), regular ? regular->person : PersonOf(server, player));
  auto profile = engine::JsonValue::object();
  if (person.is_null()) return profile;
  for (auto& field : fields)
    for (auto& [name, key] : {std::pair("fb_id", "id"), {"fb_first_name", "first_name"}, {"fb_last_name", "last_name"}})
      if (field == name) profile[field] = person[key];
  return profile;
}

// Earlier services kept them beside all else, and for good: the old ones stay behind, but for the first of each player.
// What can't be moved now, as on a full disk, is moved by the next start.
void TakeOverEvents(engine::Database& from, engine::Database& to, std::int64_t now) {
  if (from.Run("SELECT 1 FROM sqlite_master WHERE name = 'events'").empty()) return;
  const auto fileOf = [](engine::Database& database) { return database.Run("PRAGMA database_list").at(0).Text(2); };
  engine::Guard("moving the events", [&] {
    engine::Database both(fileOf(from));
    both.Run("ATTACH ? AS own", {fileOf(to)});
    both.Run(
        "INSERT OR IGNORE INTO own.events SELECT id, player, type, name, time, event FROM main.events"
        " WHERE time >= ? OR id IN (SELECT id FROM (SELECT id, min(time) FROM main.events GROUP BY player))",
        {now - kKept});
    both.Run("PRAGMA secure_delete = OFF");  // all of it goes from the disk below
    both.Run("DROP TABLE main.events");
    both.Run("VACUUM");
  });
}

}  // namespace

void AddAnalytics(Server& server) {
  auto &database = server.GetDatabase(), &events = server.GetEvents();
  events.Run(
      "CREATE TABLE IF NOT EXISTS events"
      " (id TEXT PRIMARY KEY, player TEXT, type TEXT, name TEXT, time INTEGER, event TEXT)");
  TakeOverEvents(database, events, server.Time());
  events.Run("CREATE INDEX IF NOT EXISTS events_of_players ON events (player, time)");
  events.Run("CREATE INDEX IF NOT EXISTS kinds_of_events ON events (player, type, name, time)");
  database.Run("CREATE TABLE IF NOT EXISTS counters (name TEXT PRIMARY KEY, total REAL)");

  server.On(
      "POST", "/events",
      [&](const Call& call) -> Reply {
        TakeEvents(server, call);
        return {};
      },
      Server::Access::Open);
  server.On(
      "POST", "/metrics",
      [&](const Call& call) -> Reply {
        CheckApiKey(call);
        for (auto& [metric, delta] : call.Body<Metrics>().counter_list)
          database.Run(
              "INSERT INTO counters (name, total) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET total = total + ?2",
              {metric, delta});
        return {};
      },
      Server::Access::Open);

  server.On("GET", "/userprofile/api/user/{userId}/common/spending", [&](const Call& call) -> Reply {
    if (PlayerOf(server, call) != call.Field("userId")) throw ServiceError(403, "players may ask for themselves only");
    return engine::JsonText(Spending(server, call.Field("userId")));
  });
  server.On("POST", "/userprofile/api/query_users", [&](const Call& call) -> Reply {
    PlayerOf(server, call);
    auto [fields, userIds] = call.Body<ProfileQuery>();
    auto profiles = engine::JsonValue::array();
    for (auto& userId : userIds) profiles.push_back(Profile(server, userId, fields));
    return engine::JsonText(profiles);
  });
}

}  // namespace services
