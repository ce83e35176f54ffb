// Who plays for which team. Whoever was given one in an event's iteration keeps it.
#include "services/Teams.h"

#include <algorithm>
#include <cmath>

#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/ReferenceTables.h"

namespace services {

namespace {

// What the game says of the event. The eventId is "event|iteration", the key of both tables below;
// teamCount is cut down before use, and maxEntityCount matters to "FILL_IN" only.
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

// The smallest team, of equal ones another in each event; or the first that isn't full, as long as there is one.
std::int64_t ChooseTeam(engine::Database& database, const TeamEvent& event) {
  const bool fillsIn = event.strategy == "FILL_IN";
  // Where the search begins. A draw of 0.5 among four teams gives 2, so they are looked at in the
  // order 2, 3, 0, 1.
  const auto first = fillsIn ? 0 : std::int64_t(Draw(event.eventId) * double(event.teamCount));
  std::int64_t smallest = first, least = INT64_MAX;
  for (std::int64_t i = 0; i < event.teamCount; ++i) {
    const std::int64_t team = (first + i) % event.teamCount;
    const auto rows = database.Run("SELECT count(*) FROM teams WHERE event = ? AND team = ?", {event.eventId, team});
    const std::int64_t count = rows[0].Int(0);
    // If every team is full, the loop runs to its end and the smallest is taken after all, so
    // "FILL_IN" turns nobody away.
    if (fillsIn && count < event.maxEntityCount) return team;
    // Strictly less, so that the first of equal teams stays. With 3, 1 and 1 players, a start at 2
    // gives team 2 and a start at 0 gives team 1.
    if (count < least) smallest = team, least = count;
  }
  return smallest;
}

// ---------- the regulars

struct Race {
  std::string event, board, iteration;  // the parts of a board's name
  std::string config;
  std::vector<std::string> teams;

  Race(engine::Database& database, const std::string& name) {
    const auto first = name.find('|'), last = name.rfind('|');
    // With one '|' or none this is no board of a team event. Everything stays empty, and an empty
    // list of teams is how the functions below notice it.
    if (first == last) return;
    event = name.substr(0, first), board = name.substr(first + 1, last - first - 1), iteration = name.substr(last + 1);
    const auto tables = ReferenceTables(database).Select({"TeamLeaderboardEvents_2_2", "EventTeamConfigs_2_4"});
    // An event or configuration that the tables don't have gives an empty object, on which value()
    // falls back to its default instead of failing.
    const auto find = [&](const char* table, const std::string& reference) {
      for (auto& entity : tables[table]["entities"])
        if (entity["document"]["reference"] == reference) return entity["document"];
      return engine::JsonValue::object();
    };
    config = find("TeamLeaderboardEvents_2_2", event).value("eventTeamConfig", "");
    // The order matters: the index that "teams" stores for a player is a place in this list.
    // Another order would move players to other teams in the middle of an event.
    for (auto& team : find("EventTeamConfigs_2_4", config).value("eventTeams", engine::JsonValue::array()))
      teams.push_back(team.value("teamName", ""));
  }
  std::string BoardOf(const std::string& team) const { return event + "|" + team + "|" + iteration; }
};

// Of the event "island_regatta|1768521600"; one that the tables don't know may have some.
std::int64_t CountTeams(engine::Database& database, const std::string& event) {
  constexpr std::int64_t kMost = 20;
  // The added '|' makes up for the missing part. The number then lands in "board" and "iteration"
  // is empty, which does no harm, as only the teams are read.
  const Race race(database, event + "|");
  return race.teams.empty() ? kMost : std::int64_t(race.teams.size());
}

std::vector<RegularScore> ScoreCrew(engine::Database& database, const Race& race, int team, std::int64_t startTime,
                                    std::int64_t endTime, std::int64_t time) {
  // Ten of them win together some 50 times what the tenth does. An hour a day is a fifth of that, and by the wind one
  // crew sails twice as far as another: who plays can win the race for his team, and can lose it. play_lives counts.
  constexpr double kBetsOfTheTenth = 14, kLeastWind = 0.6, kGusts = 0.8;
  // Puts the eventId together again under which the assignment stored the stake.
  const auto rows = database.Run("SELECT stake FROM team_events WHERE event = ?", {race.event + "|" + race.iteration});
  const std::string board = race.BoardOf(race.teams[std::size_t(team)]);
  // Before anybody has joined, the stake is 1'600. With a draw of 0.5 the wind is 0.6 + 0.4 = 1,
  // and the tenth gets 14 * 1'600 = 22'400.
  const double tenth =
      kBetsOfTheTenth * double(rows.empty() ? 1'600 : rows[0].Int(0)) * (kLeastWind + kGusts * Draw("gusts " + board));
  // Goes up to the next multiple of 4'000, so 22'400 becomes 24'000. An exact multiple moves up a
  // whole step, and the result is never 0.
  return ScoreRegulars(board, startTime, endTime, time, int(tenth / 4'000 + 1) * 4'000,
                       {.index = team, .count = int(race.teams.size())});
}

}  // namespace

int StakeOf(engine::Database& database, const std::string& player) {
  const auto rows =
      database.Run("SELECT traits ->> 'quantity' FROM items WHERE player = ? AND reference = 'xp'", {player});
  // The root makes stakes grow ever more slowly: up to 10'000 xp it is the least, 1'600, and
  // 40'000 xp give 16 * 200 = 3'200.
  return std::max(1'600, int(16 * std::sqrt(rows.empty() ? 0. : double(rows[0].Int(0)))));
}

std::vector<RegularScore> ScoreCrew(Server& server, const std::string& board, std::int64_t startTime,
                                    std::int64_t endTime, std::int64_t time) {
  const Race race(server.GetDatabase(), board);
  const auto team = std::ranges::find(race.teams, race.board);
  // The middle part of the name is no team, as on the board where the teams themselves compete, or
  // this is no team event.
  if (team == race.teams.end()) return {};
  return ScoreCrew(server.GetDatabase(), race, int(team - race.teams.begin()), startTime, endTime, time);
}

std::vector<TeamScore> ScoreTeams(Server& server, const std::string& board, std::int64_t startTime,
                                  std::int64_t endTime, std::int64_t time) {
  const Race race(server.GetDatabase(), board);
  std::vector<TeamScore> teams;
  for (int team = 0; team < int(race.teams.size()); ++team) {
    std::int64_t score = 0;
    // The sum over the same crew that ScoreCrew gives for the team's own board, so the two boards
    // agree at any time.
    for (auto& member : ScoreCrew(server.GetDatabase(), race, team, startTime, endTime, time)) score += member.score;
    // A team whose crew has won nothing yet is left out. The data is the configuration's name and
    // the team's index, as in "config,2".
    if (score > 0) teams.push_back({race.teams[std::size_t(team)], race.config + "," + std::to_string(team), score});
  }
  return teams;
}

std::string TeamOf(Server& server, const std::string& board, const std::string& player) {
  const Race race(server.GetDatabase(), board);
  const auto rows = server.GetDatabase().Run("SELECT team FROM teams WHERE event = ? AND player = ?",
                                             {race.event + "|" + race.iteration, player});
  // The size stands for "no team", so the one comparison below covers a missing row as well as an
  // index that the tables no longer have.
  const auto team = rows.empty() ? race.teams.size() : std::size_t(rows[0].Int(0));
  return team < race.teams.size() ? race.teams[team] : "";
}

void AddTeams(Server& server) {
  auto& database = server.GetDatabase();
  // The key allows a player one team in each event. The column "player" is also what the deletion
  // in Support.cpp looks for; "team_events" has none, so the stake stays when the player who set
  // it leaves.
  database.Run(
      "CREATE TABLE IF NOT EXISTS teams (event TEXT, player TEXT, team INTEGER, expires INTEGER,"
      " PRIMARY KEY (event, player))");
  database.Run("CREATE TABLE IF NOT EXISTS team_events (event TEXT PRIMARY KEY, stake INTEGER, expires INTEGER)");
  server.On("POST", "/team/api/teams/assign", [&](const Call& call) -> Reply {
    const std::string player = PlayerOf(server, call);
    auto [event, asked] = call.Body<Assignment>();
    if (asked != player) throw ServiceError(403, "players may ask for themselves only");
    // The game's own count is cut to what the tables have, or to 20 for an unknown event.
    // ChooseTeam runs a query for each team, and it needs at least one, which the next check sees
    // to.
    event.teamCount = std::min(event.teamCount, CountTeams(database, event.eventId));
    if (event.eventId.empty() || event.teamCount < 1) throw ServiceError(400, "the event has no id, or no teams");
    // There is no timer; old rows go whenever somebody asks for a team. This has to come before
    // find, so that an expired team no longer counts.
    database.Run("DELETE FROM teams WHERE expires < ?", {server.Time()});
    database.Run("DELETE FROM team_events WHERE expires < ?", {server.Time()});
    const auto find = [&] {
      return database.Run("SELECT team FROM teams WHERE event = ? AND player = ?", {event.eventId, player});
    };
    auto team = find();
    // Once the event is over nobody gets one, but who has a team may still bring what he has won for it.
    const bool isNew = team.empty() && event.endTime >= server.Time();
    if (isNew) {
      database.Run("INSERT INTO teams (event, player, team, expires) VALUES (?, ?, ?, ?)",
                   {event.eventId, player, ChooseTeam(database, event), event.expireTime});
      // The first to come sets the stake for the event; for later ones the row exists and IGNORE
      // keeps it.
      database.Run("INSERT OR IGNORE INTO team_events (event, stake, expires) VALUES (?, ?, ?)",
                   {event.eventId, StakeOf(database, player), event.expireTime});
      team = find();
    }
    // A teamIndex of -1 tells a player without a team that the event is over.
    return engine::JsonText({{"eventId", event.eventId},
                             {"teamIndex", team.empty() ? -1 : team[0].Int(0)},
                             {"userId", player},
                             {"newAssignment", isNew}});
  });
}

}  // namespace services
