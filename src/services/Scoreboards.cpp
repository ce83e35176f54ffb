// Boards on which players, clubs and teams are ranked by their score. A board is made by the first post to it.
#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <tuple>

#include "services/BoardPeriods.h"
#include "services/Clubs.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/RegularClubs.h"
#include "services/Teams.h"
#include "services/Words.h"

namespace services {

namespace {

using engine::JsonValue;

// The same record travels in calls and is kept as JSON in the table scoreboards, so a change to
// its fields must also suit the rows already written. The number of entities is counted anew
// whenever ReadSizes answers.
struct Board {
  std::string name;
  std::int64_t startTime = -1, endTime = -1;
  std::optional<std::int64_t> expiresAt = -1;
  std::int64_t finalValue = 0, numberOfEntities = 0;
  std::string typeId = "TIME", source;
  JSON_RECORD(Board, name, startTime, endTime, expiresAt, finalValue, numberOfEntities, typeId, source)
};
// A rank of 0 means that the entity has no place on the board; ReadScores then looks for no
// neighbours.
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
// The time is in unix seconds. ReadResults hands out the value that belongs here in the next
// question.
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

// Ranks players from the table scores together with regulars, whose scores aren't stored but
// worked out anew for each answer. RankRegulars makes their sorted list once per board, and Rank
// and FindEntity merge the stored rows into it, so both must keep the same order: higher score
// first, players before regulars on a tie, then by id. FindOrMake comes first in a call, as it
// fills in the source that decides who may post and which regulars play. There is no lock here,
// because the server runs handlers one at a time, each in a transaction.
class Scoreboards {
 public:
  explicit Scoreboards(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    // The column ends starts as the board's end but moves on with late scores, while the JSON
    // beside it keeps the real end. ReadResults selects by the column, IsClosed goes by the JSON.
    m_database.Run("CREATE TABLE IF NOT EXISTS scoreboards (name TEXT PRIMARY KEY, ends INTEGER, board TEXT)");
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS scores (board TEXT, entity TEXT, data TEXT, score INTEGER,"
        " PRIMARY KEY (board, entity))");
    // One stake for each board, set once by SetStake. Changing it later would shift the regulars'
    // scores on a running board.
    m_database.Run("CREATE TABLE IF NOT EXISTS board_stakes (board TEXT PRIMARY KEY, stake INTEGER)");
    // Boards whose final state somebody has heard. IsClosed refuses further scores for them, so
    // that a result once told stays true.
    m_database.Run("CREATE TABLE IF NOT EXISTS told_boards (board TEXT PRIMARY KEY)");
    // The primary key begins with the board, so it doesn't help ReadResults, which looks for an
    // entity over all boards.
    m_database.Run("CREATE INDEX IF NOT EXISTS scores_of_entities ON scores (entity)");
    // Has the order in which Rank reads and FindEntity counts, so that a page of a large board
    // needs no sorting.
    m_database.Run("CREATE INDEX IF NOT EXISTS ranked_scores ON scores (board, score DESC, entity)");
  }

  // Boards are handled one after the other, and a refusal throws. The transaction around the
  // handler then takes back the scores already written for earlier boards of the same post, so the
  // whole post can be sent again.
  Reply TakePost(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    const auto post = call.Body<Post>();
    if (post.entity.entityId.empty()) throw ServiceError(400, "the entity has no id");
    if (post.score < 0) throw ServiceError(400, "nobody loses points");
    CheckNote(post.entity.data.value_or(""));
    CheckSize(post.leaderboards.size());
    std::vector<Posted> answer;
    for (auto& asked : post.leaderboards) {
      // For a board that is already stored, the stored times and source count, not those in the
      // post. A new one is saved only after all checks below have passed.
      const Board board = FindOrMake(asked, player);
      if (post.entity.entityId != PosterOf(board, player))
        throw ServiceError(403, "players may post for themselves, their club and their team only");
      constexpr std::int64_t kClocksDiffer = 60;
      if (board.startTime > m_server.Time() + kClocksDiffer)
        throw ServiceError(400, "the board hasn't begun");  // so that the score comes again
      if (IsClosed(board)) throw ServiceError(409, "the board is over");
      // With a late score it ends anew: the player may have asked for results since it did.
      m_database.Run(
          "INSERT INTO scoreboards (name, ends, board) VALUES (?, ?, ?)"
          " ON CONFLICT DO UPDATE SET ends = max(ends, excluded.ends)",
          {board.name, std::max(board.endTime, m_server.Time()), engine::ToJson(board)});
      // A score is added to the old one, or replaces it if it is absolute: with 300 stored, a post
      // of 50 makes 350, or 50 if absolute. The new points are capped before they are bound and
      // the sum once more, so repeated posts can't push a row above kMostPoints. The data is
      // replaced each time, by an empty text if none came.
      m_database.Run(
          "INSERT INTO scores (board, entity, data, score) VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE"
          " SET data = ?3, score = min(?4 + CASE WHEN ?5 THEN 0 ELSE score END, ?6)",
          {board.name, post.entity.entityId, post.entity.data.value_or(""), std::min(post.score, kMostPoints),
           std::int64_t(post.absolute), kMostPoints});
      // Ranked after the write, so that the answer already contains this post.
      answer.push_back({board, FindEntity(board, RankRegulars(board), post.entity.entityId)});
    }
    return R"({"leaderboardsScore":)" + engine::ToJson(answer) + "}";
  }

  Reply ReadScores(const Call& call) {
    const std::string player = PlayerOf(m_server, call);
    auto query = call.Body<ScoreQuery>();
    CheckSize(query.leaderboards.size(), query.entityIDs.size());
    // Negative counts become 0, for which Rank returns an empty list.
    for (auto* rows : {&query.top, &query.above, &query.below}) *rows = std::clamp<std::int64_t>(*rows, 0, kMostRows);
    std::map<std::string, std::vector<Scores>> answer;
    for (auto& asked : query.leaderboards) {
      const Board board = FindOrMake(asked, player);
      // Reading a board that has ended closes it to late scores, so this call writes to the
      // database, too.
      NoteTold(board);
      // The list is the same for all ids, and making it is the costly part, so it is made once per
      // board.
      const std::vector<Entity> regulars = RankRegulars(board);
      for (auto& id : query.entityIDs) {
        Scores scores{.leaderboard = board};
        scores.selfEntity = FindEntity(board, regulars, id);
        scores.topEntities = Rank(board, regulars, 1, query.top);
        if (const std::int64_t rank = scores.selfEntity.rank; rank > 0) {
          // Near the top this asks for places below 1, which Rank cuts off: for rank 3 and five
          // rows above, it is asked for -2 to 2 and gives 1 and 2.
          scores.aboveEntities = Rank(board, regulars, rank - query.above, rank - 1);
          scores.belowEntities = Rank(board, regulars, rank + 1, rank + query.below);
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
    // Bounded before the cast, as converting a double that doesn't fit into the integer is
    // undefined.
    const auto since = std::int64_t(std::clamp(query.lastResultTime, 0., 1e12));
    // The set drops ids that are named twice, so that no board is listed twice for them.
    for (auto& id : std::set(query.entityIDs.begin(), query.entityIDs.end())) {
      if (id != player) throw ServiceError(403, "players may ask for themselves only");
      // Say a board ended at 1000 and the player asked at 1500, before his score arrived; he was
      // given 1499. If the score comes at 1600, ends becomes 1600 and his next question finds the
      // board. By its real end of 1000 he would miss it.
      for (auto& row : m_database.Run("SELECT scoreboards.board FROM scores JOIN scoreboards ON name = scores.board"
                                      " WHERE entity = ? AND ends > ? AND ends <= ? ORDER BY ends, name",
                                      {id, since, m_server.Time()})) {
        const auto board = engine::FromJson<Board>(row.Text(0));
        NoteTold(board);
        results.push_back({board, FindEntity(board, RankRegulars(board), id)});
      }
    }
    // This second isn't over, and may bring a late score.
    return R"({"leaderboards":)" + engine::ToJson(results) + R"(,"lastResultTime":)" +
           engine::ToJson(double(m_server.Time() - 1)) + "}";
  }

  Reply ReadSizes(const Call& call) {
    std::vector<Board> boards;
    const auto names = call.Body<SizeQuery>().leaderboardNames;
    CheckSize(names.size());
    for (auto& name : names) {
      // Boards that aren't stored are left out, so the answer can be shorter than the list of
      // names.
      auto board = Find(name);
      if (!board) continue;
      // Counts players and regulars together by ranking the whole board, which reads all its rows.
      // The number goes into the answer and isn't stored.
      board->numberOfEntities = std::int64_t(Rank(*board, RankRegulars(*board), 1, INT64_MAX).size());
      boards.push_back(*std::move(board));
    }
    return R"({"leaderboards":)" + engine::ToJson(boards) + "}";
  }

 private:
  static constexpr std::int64_t kMostRows = 1000;
  // Limits the work of one call, since others wait meanwhile. A hundred boards with ten ids make
  // 1000 and pass; with eleven they are refused.
  static void CheckSize(std::size_t boards, std::size_t entities = 1) {
    if (boards > 100 || boards * entities > kMostRows) throw ServiceError(400, "all others would have to wait");
  }

  // What stands on a board that nobody has posted to yet follows from its name, where the tables know it.
  Board FindOrMake(Board asked, const std::string& player) {
    if (const auto known = Find(asked.name)) return *known;
    for (auto* time : {&asked.startTime, &asked.endTime}) *time = std::clamp<std::int64_t>(*time, -1, INT32_MAX);
    if (const auto period = FindBoardPeriod(m_database, asked.name)) {
      // Replaces what the caller said about times and source. SetStake must come after it, because
      // the source tells whether coins count.
      std::tie(asked.startTime, asked.endTime, asked.expiresAt, asked.source) =
          std::tie(period->startTime, period->endTime, period->expiresAt, period->source);
      SetStake(asked, player);
    }
    return asked;
  }
  // Who was offline on a board's last day brings his scores later. They count until somebody has heard how it ended.
  bool IsClosed(const Board& board) {
    if (board.endTime > m_server.Time()) return false;
    // A board without an expiry counts as expired long ago, so it closes the moment it ends.
    return board.expiresAt.value_or(-1) <= m_server.Time() ||
           !m_database.Run("SELECT board FROM told_boards WHERE board = ?", {board.name}).empty();
  }
  void NoteTold(const Board& board) {
    if (board.endTime <= m_server.Time())
      m_database.Run("INSERT OR IGNORE INTO told_boards (board) VALUES (?)", {board.name});
  }
  // Gives the one entity for which this player may post on the board. TakePost has refused empty
  // ids before, so an empty club here matches nothing.
  std::string PosterOf(const Board& board, const std::string& player) {
    if (board.source == kOfClubs) return ClubOf(m_server, player);
    if (board.source != kOfTeams) return player;
    const std::string team = TeamOf(m_server, board.name, player);
    // So that he tries again, while he can still get one.
    if (team.empty()) throw ServiceError(board.endTime > m_server.Time() ? 400 : 409, "the player has no team yet");
    return team;
  }

  std::optional<Board> Find(const std::string& name) {
    const auto rows = m_database.Run("SELECT board FROM scoreboards WHERE name = ?", {name});
    if (rows.empty()) return {};
    return engine::FromJson<Board>(rows[0].Text(0));
  }

  // Of a club's members, the regulars who are in it.
  std::vector<Entity> ScoresOfRegulars(const Board& board) {
    // Held at the board's end, so that these regulars gain nothing after it.
    const std::int64_t start = board.startTime, end = board.endTime, time = std::min(m_server.Time(), end);
    std::vector<Entity> entities;
    if (board.source == kOfTeams)
      for (auto& [team, data, score] : ScoreTeams(m_server, board.name, start, end, time))
        entities.push_back({team, data, score});
    if (board.source == kOfClubs)
      for (auto& [club, data, score] : ScoreClubs(m_server, board.name, {start, end}, time))
        entities.push_back({club, data, score});
    if (IsOfGroups(board)) return entities;
    const auto add = [&](const std::vector<RegularScore>& scores) {
      for (auto& [who, score] : scores) entities.push_back({who->userId, who->person + "," + who->dauber, score});
      return entities;
    };
    // The order of these tests matters: "collection_club_user" contains "club" and would get no
    // regulars from the test further down. That one lets through "global" and sources with "user"
    // but without "club", such as "stage_user".
    if (board.source.empty() || board.source == "collection_club_user") return add(ScoresOfMembers(board));
    if (board.source == "leaderboard_event_user") return add(ScoreCrew(m_server, board.name, start, end, time));
    auto isOf = [&](const char* whom) { return board.source.find(whom) != board.source.npos; };
    if (board.source != "global" && (!isOf("user") || isOf("club"))) return {};
    return add(ScoreRegulars(board.name, start, end, time, IsOfCoins(board) ? GetTenthByCoins(board) : kTenthByPoints));
  }

  // Where coins count, the regulars play for about as much as the first player who looks at the board, and go on so:
  // nobody's score falls. An hour a day leads to one of the first places on every level, and to the first at times.
  void SetStake(const Board& board, const std::string& player) {
    if (IsOfCoins(board))
      m_database.Run("INSERT OR IGNORE INTO board_stakes (board, stake) VALUES (?, ?)",
                     {board.name, StakeOf(m_database, player)});
  }
  int GetTenthByCoins(const Board& board) {
    constexpr int kWithoutStake = 20'000;  // boards from before there were any
    constexpr double kBetsOnAll = 5, kBetsOnAStage = 1.2, kLeastGust = 0.6, kGusts = 0.8;
    const auto rows = m_database.Run("SELECT stake FROM board_stakes WHERE board = ?", {board.name});
    if (rows.empty()) return kWithoutStake;
    // At least about an hour. That also keeps the base of the power above zero when the times are
    // equal or reversed; a negative one would give no number.
    const double days = std::clamp(double(board.endTime - board.startTime) / 86'400, 0.04, 30.);
    // A stake of 1000 on a global board of one day, with a draw of 0.5, gives 1000 * 5 * 1 * 1.0 =
    // 5000, which is rounded to 6000 below. Seven days count about 3.5 times as much as one. The
    // draw depends on the board's name alone, so the result is the same at every reading.
    const double tenth = double(rows[0].Int(0)) * (board.source == "global" ? kBetsOnAll : kBetsOnAStage) *
                         std::pow(days, 0.65) * (kLeastGust + kGusts * Draw("gusts " + board.name));
    const int unit = tenth < 20'000 ? 2'000 : 20'000;  // for round scores
    // Goes up to the next multiple, even from an exact one, so the result is at least one unit:
    // 5000 becomes 6000, and 24'000 becomes 40'000.
    return (int(tenth) / unit + 1) * unit;
  }
  static bool IsOfCoins(const Board& board) { return board.source == "global" || board.source == "stage_user"; }

  // The board of a club's season or event has the club's id in its name.
  std::vector<RegularScore> ScoresOfMembers(const Board& board) {
    const services::Season period{board.startTime, board.endTime};
    std::vector<RegularScore> scores;
    if (!board.source.empty()) {
      scores = ScoreCollectors(board.name, period, m_server.Time());
      // Keeps those whose own club is named by the board. The bars around the id prevent a match
      // inside a longer one: "|12|" isn't found in "|123|". Without the test for an empty club,
      // "||" would be searched for.
      std::erase_if(scores, [&](auto& score) {
        const std::string club = ClubOf(m_server, score.who->userId);
        return club.empty() || board.name.find("|" + club + "|") == board.name.npos;
      });
      return scores;
    }
    // Here the search runs the other way, from the board's name to the members of the club whose
    // id occurs in it. Members who aren't regulars are passed over; their scores are in the table.
    for (auto& row : m_database.Run("SELECT player FROM club_members WHERE instr(?, club) > 0", {board.name}))
      if (const auto* who = FindRegular(row.Text(0)))
        scores.push_back({who, int(GetContribution(who->userId, period, m_server.Time()))});
    return scores;
  }

  // Compared with the whole source, so "collection_club_user" isn't a board of groups: there,
  // single players are ranked.
  static constexpr const char *kOfTeams = "leaderboard_event_team", *kOfClubs = "collection_club";
  static bool IsOfGroups(const Board& board) { return board.source == kOfTeams || board.source == kOfClubs; }

  // Their ranks among themselves, the best one first. Teams and clubs are few, and players score for the same ones:
  // there, all is in this list.
  std::vector<Entity> RankRegulars(const Board& board) {
    std::vector<Entity> regulars = ScoresOfRegulars(board);
    if (IsOfGroups(board)) {
      for (auto& row : m_database.Run("SELECT entity, data, score FROM scores WHERE board = ?", {board.name})) {
        // What players posted is added to what the regulars made for the same group: 900 and 250
        // give 1150. Groups without regulars join the list with their posted score, so it must be
        // sorted after this loop.
        const auto group = std::ranges::find(regulars, row.Text(0), &Entity::entityId);
        if (group == regulars.end())
          regulars.push_back({row.Text(0), row.Text(1), row.Int(2)});
        else
          group->score = std::min(group->score + row.Int(2), kMostPoints);
      }
    }
    // The scores are swapped between the two sides and the ids aren't: higher scores come first,
    // and equal ones go by rising id. Rank relies on this order when it merges.
    std::ranges::sort(regulars,
                      [](auto& a, auto& b) { return std::tie(b.score, a.entityId) < std::tie(a.score, b.entityId); });
    for (std::size_t i = 0; i < regulars.size(); ++i) regulars[i].rank = std::int64_t(i) + 1;
    return regulars;
  }

  // The places from the first to the last, 1 being the best; a player stands before a regular with the same score. Of a
  // board of many players only those rows are read.
  std::vector<Entity> Rank(const Board& board, const std::vector<Entity>& regulars, std::int64_t first,
                           std::int64_t last) {
    first = std::max<std::int64_t>(first, 1);
    // Happens for the places above the first one, and when no rows are asked for.
    if (last < first) return {};
    if (IsOfGroups(board)) {
      std::vector<Entity> teams = regulars;
      std::erase_if(teams, [&](auto& team) { return team.rank < first || team.rank > last; });
      return teams;
    }
    // Before the first place are at least so many players, however many regulars are there, too.
    const std::int64_t skipped = std::max<std::int64_t>(first - 1 - std::int64_t(regulars.size()), 0);
    std::vector<Entity> entities;
    // With 30 regulars and places 101 to 110, at most 30 of the first 100 are regulars, so 70
    // players can be skipped and counting starts at 70. Places up to 100 may then be numbered
    // wrongly, but they are dropped; from 101 on the numbers are right.
    std::int64_t rank = skipped;
    auto regular = regulars.begin();
    // Counts everyone who passes but keeps only those within the wanted places.
    auto take = [&](const Entity& entity) {
      if (++rank < first || rank > last) return;
      entities.push_back(entity);
      entities.back().rank = rank;
    };
    // A merge of two sorted lists. If the limit is reached, the rows alone have brought the count
    // to the last place, and regulars still left over are counted but not kept.
    for (auto& row : m_database.Run("SELECT entity, data, score FROM scores WHERE board = ?"
                                    " ORDER BY score DESC, entity LIMIT ? OFFSET ?",
                                    {board.name, last - skipped, skipped})) {
      while (regular != regulars.end() && regular->score > row.Int(2)) take(*regular++);
      take({row.Text(0), row.Text(1), row.Int(2)});
    }
    while (regular != regulars.end()) take(*regular++);
    return entities;
  }
  Entity FindEntity(const Board& board, const std::vector<Entity>& regulars, const std::string& id) {
    if (IsOfGroups(board)) {
      const auto team = std::ranges::find(regulars, id, &Entity::entityId);
      return team == regulars.end() ? Entity{.entityId = id} : *team;
    }
    // A posted score comes first: an id that has a row here is ranked as a player.
    const auto rows = m_database.Run("SELECT data, score FROM scores WHERE board = ? AND entity = ?", {board.name, id});
    if (!rows.empty()) {
      const std::int64_t score = rows[0].Int(1);
      // Players with more points, and those with the same points and a smaller id, just as Rank
      // sorts them.
      const std::int64_t players =
          m_database
              .Run(
                  "SELECT (SELECT count(*) FROM scores WHERE board = ?1 AND score > ?2)"
                  " + (SELECT count(*) FROM scores WHERE board = ?1 AND score = ?2 AND entity < ?3)",
                  {board.name, score, id})[0]
              .Int(0);
      // A regular with the same score stands behind the player and isn't counted. With five
      // players and two regulars before him, he is eighth.
      const auto before = std::ranges::count_if(regulars, [&](auto& regular) { return regular.score > score; });
      return {id, rows[0].Text(0), score, players + before + 1};
    }
    const auto found = std::ranges::find(regulars, id, &Entity::entityId);
    if (found == regulars.end()) return {.entityId = id};
    Entity regular = *found;
    // His rank so far counts regulars only. Players with the same score stand before him, hence
    // >=: the third regular with six such players ahead is ninth.
    regular.rank +=
        m_database.Run("SELECT count(*) FROM scores WHERE board = ? AND score >= ?", {board.name, regular.score})[0]
            .Int(0);
    return regular;
  }

  // Both references stay valid because the server's routes own this object through the handlers.
  Server& m_server;
  // The very database on which the server opens its transaction, so that all writes here are
  // undone together when a handler throws.
  engine::Database& m_database;
};

}  // namespace

// The four routes share one object, kept alive by the handlers. They use the default access, so a
// call's signature is checked before any of these methods runs.
void AddScoreboards(Server& server) {
  auto scoreboards = std::make_shared<Scoreboards>(server);
  server.On("POST", "/scoreboard/api/score", scoreboards, &Scoreboards::TakePost);
  server.On("POST", "/scoreboard/api/getscore", scoreboards, &Scoreboards::ReadScores);
  server.On("POST", "/scoreboard/api/getresult", scoreboards, &Scoreboards::ReadResults);
  server.On("POST", "/scoreboard/api/get_leaderboard_size", scoreboards, &Scoreboards::ReadSizes);
}

}  // namespace services
