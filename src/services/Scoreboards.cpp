// Boards on which players, clubs and teams are ranked by their score. A board is made by the first post to it.
#include <algorithm>
#include <map>

#include "services/Clubs.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/RegularClubs.h"
#include "services/Regulars.h"

namespace services {

namespace {

using engine::JsonValue;

struct Board {
  std::string name;
  std::int64_t startTime = -1, endTime = -1;
  std::optional<std::int64_t> expiresAt = -1;
  std::int64_t finalValue = 0, numberOfEntities = 0;
  std::string typeId = "TIME", source;
  JSON_RECORD(Board, name, startTime, endTime, expiresAt, finalValue, numberOfEntities, typeId, source)
};
struct Entity {
  std::string entityId;
  std::optional<std::string> data;
  std::int64_t score = 0, rank = 0;
  JSON_RECORD(Entity, entityId, data, score, rank)
};
struct Post {
  std::vector<Board> leaderboards;
  Entity entity;
  std::int64_t score = 0;
  bool absolute = false;
  JSON_RECORD(Post, leaderboards, entity, score, absolute)
};
struct Posted {
  Board leaderboard;
  Entity entity;
  JSON_RECORD(Posted, leaderboard, entity)
};
struct ScoreQuery {
  std::vector<Board> leaderboards;
  std::vector<std::string> entityIDs;
  std::int64_t top = 0, above = 0, below = 0;
  JSON_RECORD(ScoreQuery, leaderboards, entityIDs, top, above, below)
};
struct Scores {
  Board leaderboard;
  std::vector<Entity> topEntities, aboveEntities, belowEntities;
  Entity selfEntity;
  JSON_RECORD(Scores, leaderboard, topEntities, aboveEntities, belowEntities, selfEntity)
};
struct ResultQuery {
  std::vector<std::string> entityIDs;
  double lastResultTime = 0;
  JSON_RECORD(ResultQuery, entityIDs, lastResultTime)
};
struct Result {
  Board leaderboard;
  Entity selfEntity;
  JSON_RECORD(Result, leaderboard, selfEntity)
};
struct SizeQuery {
  std::vector<std::string> leaderboardNames;
  JSON_RECORD(SizeQuery, leaderboardNames)
};

class Scoreboards {
 public:
  explicit Scoreboards(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run("CREATE TABLE IF NOT EXISTS scoreboards (name TEXT PRIMARY KEY, ends INTEGER, board TEXT)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS scores (board TEXT, entity TEXT, data TEXT, score INTEGER,"
        " PRIMARY KEY (board, entity))");
    m_database.Run("CREATE INDEX IF NOT EXISTS scores_of_entities ON scores (entity)");
  }

  Reply TakePost(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    const auto post = call.Body<Post>();
    if (post.entity.entityId.empty()) throw ServiceError(400, "the entity has no id");
    std::vector<Posted> answer;
    m_database.Transact([&] {
      for (auto& asked : post.leaderboards) {
        const Board board = Find(asked.name).value_or(asked);  // whoever names a later end plays on for nothing
        const bool isOfClubs = board.source == "collection_club", isOfTeams = board.source == "leaderboard_event_team";
        if (!isOfClubs && !isOfTeams && post.entity.entityId != player)
          throw ServiceError(403, "players may post for themselves only");
        if (isOfClubs && post.entity.entityId != ClubOf(m_server, player))
          throw ServiceError(403, "members alone may post for a club");
        if (board.endTime <= m_server.Time()) throw ServiceError(409, "the board is over");
        m_database.Run("INSERT OR IGNORE INTO scoreboards VALUES (?, ?, ?)",
                       {board.name, board.endTime, engine::ToJson(board)});
        m_database.Run(
            "INSERT INTO scores VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE"
            " SET data = ?3, score = min(?4 + CASE WHEN ?5 THEN 0 ELSE score END, ?6)",
            {board.name, post.entity.entityId, post.entity.data.value_or(""), std::min(post.score, kMostPoints),
             std::int64_t(post.absolute), kMostPoints});
        answer.push_back({board, FindEntity(board, post.entity.entityId)});
      }
    });
    return R"({"leaderboardsScore":)" + engine::ToJson(answer) + "}";
  }

  Reply ReadScores(const Call& call) {
    PlayerOf(m_server, call);
    const auto query = call.Body<ScoreQuery>();
    std::map<std::string, std::vector<Scores>> answer;
    for (auto& id : query.entityIDs) {
      for (auto& asked : query.leaderboards) {
        Scores scores{.leaderboard = Find(asked.name).value_or(asked)};
        scores.selfEntity = FindEntity(scores.leaderboard, id);
        scores.topEntities = Rank(scores.leaderboard, 1, query.top);
        if (const std::int64_t rank = scores.selfEntity.rank; rank > 0) {
          scores.aboveEntities = Rank(scores.leaderboard, rank - query.above, rank - 1);
          scores.belowEntities = Rank(scores.leaderboard, rank + 1, rank + query.below);
        }
        answer[id].push_back(std::move(scores));
      }
    }
    return R"({"entityResults":)" + engine::ToJson(answer) + "}";
  }

  // The boards that ended since the last question, where the entity has a score of its own.
  Reply ReadResults(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    const auto query = call.Body<ResultQuery>();
    std::vector<Result> results;
    for (auto& id : query.entityIDs) {
      if (id != player) throw ServiceError(403, "players may ask for themselves only");
      for (auto& row : m_database.Run("SELECT scoreboards.board FROM scores JOIN scoreboards ON name = scores.board"
                                      " WHERE entity = ? AND ends > ? AND ends <= ? ORDER BY ends, name",
                                      {id, std::int64_t(query.lastResultTime), m_server.Time()})) {
        const auto board = engine::FromJson<Board>(row.Text(0));
        results.push_back({board, FindEntity(board, id)});
      }
    }
    return R"({"leaderboards":)" + engine::ToJson(results) + R"(,"lastResultTime":)" +
           engine::ToJson(double(m_server.Time())) + "}";
  }

  Reply ReadSizes(const Call& call) {
    std::vector<Board> boards;
    for (auto& name : call.Body<SizeQuery>().leaderboardNames) {
      auto board = Find(name);
      if (!board) continue;
      board->numberOfEntities = Count(name) + std::int64_t(ScoresOfRegulars(*board).size());
      boards.push_back(*std::move(board));
    }
    return R"({"leaderboards":)" + engine::ToJson(boards) + "}";
  }

 private:
  std::optional<Board> Find(const std::string& name) {
    const auto rows = m_database.Run("SELECT board FROM scoreboards WHERE name = ?", {name});
    if (rows.empty()) return {};
    return engine::FromJson<Board>(rows[0].Text(0));
  }
  std::int64_t Count(const std::string& board) {
    return m_database.Run("SELECT count(*) FROM scores WHERE board = ?", {board})[0].Int(0);
  }

  // Clubs and teams are among themselves, and so are a club's members, but for the regulars who are in it.
  std::vector<RegularScore> ScoresOfRegulars(const Board& board) {
    if (board.source.empty()) return ScoresOfMembers(board);
    auto isOf = [&](const char* whom) { return board.source.find(whom) != board.source.npos; };
    const bool isOfPlayers = board.source == "global" || (isOf("user") && !isOf("club"));
    if (!isOfPlayers) return {};
    return ScoreRegulars(board.name, board.startTime, board.endTime, std::min(m_server.Time(), board.endTime),
                         board.source == "collection_user" ? kTenthByPoints : kTenthByCoins);
  }

  // The board of a club's season has the club's id in its name.
  std::vector<RegularScore> ScoresOfMembers(const Board& board) {
    std::vector<RegularScore> scores;
    for (auto& row : m_database.Run("SELECT player FROM club_members WHERE instr(?, club) > 0", {board.name}))
      if (const auto* who = FindRegular(row.Text(0)))
        scores.push_back({who, int(GetContribution(who->userId, {board.startTime, board.endTime}, m_server.Time()))});
    return scores;
  }

  // The places from the first to the last, 1 being the best; a player stands before a regular with the same score.
  // With an id, that entity alone.
  std::vector<Entity> Rank(const Board& board, std::int64_t first, std::int64_t last, const std::string& id = "") {
    JsonValue regulars = JsonValue::array();
    for (auto& [who, score] : ScoresOfRegulars(board))
      regulars.push_back({{"id", who->userId}, {"data", who->person + "," + who->dauber}, {"score", score}});
    std::vector<Entity> entities;
    for (auto& row : m_database.Run(R"(
        WITH everybody AS (SELECT entity, data, score, 0 AS isRegular FROM scores WHERE board = ?1
                           UNION ALL SELECT value ->> 'id', value ->> 'data', value ->> 'score', 1 FROM json_each(?2)),
             ranked AS (SELECT *, row_number() OVER (ORDER BY score DESC, isRegular, entity) AS rank FROM everybody)
        SELECT entity, data, score, rank FROM ranked WHERE rank BETWEEN ?3 AND ?4 AND ?5 IN ('', entity) ORDER BY rank)",
                                    {board.name, engine::JsonText(regulars), first, last, id}))
      entities.push_back({row.Text(0), row.Text(1), row.Int(2), row.Int(3)});
    return entities;
  }
  Entity FindEntity(const Board& board, const std::string& id) {
    const auto found = Rank(board, 1, INT64_MAX, id);
    return found.empty() ? Entity{.entityId = id} : found.front();
  }

  Server& m_server;
  engine::Database& m_database;
};

}  // namespace

void AddScoreboards(Server& server) {
  auto scoreboards = std::make_shared<Scoreboards>(server);
  server.On("POST", "/scoreboard/api/score", scoreboards, &Scoreboards::TakePost);
  server.On("POST", "/scoreboard/api/getscore", scoreboards, &Scoreboards::ReadScores);
  server.On("POST", "/scoreboard/api/getresult", scoreboards, &Scoreboards::ReadResults);
  server.On("POST", "/scoreboard/api/get_leaderboard_size", scoreboards, &Scoreboards::ReadSizes);
}

}  // namespace services
