// Leagues, in which clubs collect points for a week. A league has the tiers that the tables give it. When a week is
// over, the best of each tier play in the next higher one, and the last in the next lower one.
#include "services/Clubs.h"
#include "services/Endpoints.h"
#include "services/Players.h"
#include "services/ReferenceTables.h"
#include "services/RegularClubs.h"
#include "services/Words.h"

namespace services {

namespace {

using engine::JsonValue;

constexpr std::int64_t kMovers = 3;  // of each tier, up and down

struct Query {
  std::int64_t top = 0;
  std::string entityId;
  bool previous = false, topQueryForSelfTierOnly = false;
  JSON_RECORD(Query, top, entityId, previous, topQueryForSelfTierOnly)
};
struct Points {
  std::string entityId;
  std::optional<std::string> entityData;
  std::int64_t point = 0;
  JSON_RECORD(Points, entityId, entityData, point)
};
// Find fills this by position, so the order of the fields matters. A club that has no row in the
// season asked for gets a tier only, and the rest keeps its defaults.
struct Standing {
  std::int64_t tier = 0, rank = 0, points = 0;  // without points there is no rank
  std::string data = "";
};

// Keeps one row for each league, season and club that has entered. The tier is written with the
// row and not changed later; ranks aren't stored but counted on each question. Nothing runs at the
// end of a week: Find works out promotion and demotion when somebody next asks.
class Leagues {
 public:
  explicit Leagues(Server& server) : m_server(server), m_database(server.GetDatabase()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS league_points (league TEXT, season INTEGER, entity TEXT, data TEXT, tier INTEGER,"
        " points INTEGER, PRIMARY KEY (league, season, entity))");
  }

  Reply ReadLeague(const Call& call) {
    PlayerOf(m_server, call);
    const auto query = call.Body<Query>();
    const std::string league = call.Field("league");
    const std::int64_t tiers = CountTiers(league), season = Season(query.previous);
    // This has to come before Find, which then sees the new row and can give the club a rank. A
    // season that is over gets no late entries.
    if (!query.previous) EnterSeason(league, season, query.entityId);
    const std::int64_t own = Find(league, season, query.entityId).tier;
    JsonValue ranks = JsonValue::array();
    for (std::int64_t tier = 0; tier < tiers; ++tier) {
      // A tier without rows is still described, with its number of clubs and an empty list.
      const bool hasRows = tier == own || !query.topQueryForSelfTierOnly;
      ranks.push_back(DescribeTier(league, season, tier, hasRows ? query.top : 0, query.entityId));
    }
    return engine::JsonText(
        {{"leagueId", league}, {"league", Describe(season, tiers)}, {"entityTierIndex", own}, {"tierRanks", ranks}});
  }

  // Unlike ReadLeague, this doesn't enter the club into the season.
  Reply ReadTier(const Call& call) {
    PlayerOf(m_server, call);
    const auto query = call.Body<Query>();
    const std::string league = call.Field("league");
    const std::int64_t tier = std::atoll(call.Field("tier").c_str());
    if (tier < 0 || tier >= CountTiers(league)) throw ServiceError(404, "there is no such tier");
    return engine::JsonText(DescribeTier(league, Season(query.previous), tier, query.top, query.entityId));
  }

  Reply ReadEntity(const Call& call) {
    PlayerOf(m_server, call);
    const std::string league = call.Field("league"), entity = call.Field("entity");
    std::int64_t season = Season(call.Field("previous") == "True");
    if (call.fields.contains("seasonEndTime")) {  // an older one, for whoever was away
      const std::int64_t end = std::max(0LL, std::atoll(call.Field("seasonEndTime").c_str()));
      // The end of season s is the start of s + 1, hence the 1 taken off: an end six weeks after
      // kFirstMonday means season 5. The result is measured against the season chosen above, so
      // with "previous" set the running one is refused.
      const std::int64_t asked = (end - kFirstMonday) / kWeek - 1;
      if (asked > season) throw ServiceError(409, "the season isn't over");
      season = asked;
    }
    const std::int64_t tiers = CountTiers(league);
    const Standing standing = Find(league, season, entity);
    const JsonValue described = Describe(season, tiers);
    return engine::JsonText({{"entityId", entity},
                             {"entityData", standing.data},
                             {"latestRank", standing.rank},
                             {"latestScore", standing.points},
                             {"league", described},
                             {"tier", described["tiers"].at(std::size_t(standing.tier))}});
  }

  // Points count in every league.
  Reply TakePoints(const Call& call) {
    const std::string entity = call.Field("entity");
    // The club comes from the address, so it is compared with the one that the caller really
    // belongs to.
    if (ClubOf(m_server, PlayerOf(m_server, call)) != entity)
      throw ServiceError(403, "members alone may post for a club");
    const auto points = call.Body<Points>();
    if (points.point < 0) throw ServiceError(400, "no club loses points");
    CheckNote(points.entityData.value_or(""));
    const std::int64_t season = Season(false);
    // A club's first points in a season create its row, in the tier that Find derives from earlier
    // seasons. Later ones add to the sum and replace the data, but leave the tier alone. The sum
    // stops at kMostPoints; the posted number is cut as well, because the first insertion doesn't
    // pass through the min of the update.
    for (auto& [league, tiers] : ReadTables())
      m_database.Run(
          "INSERT INTO league_points (league, season, entity, data, tier, points) VALUES (?1, ?2, ?3, ?4, ?5, ?6)"
          " ON CONFLICT DO UPDATE SET data = ?4, points = min(points + ?6, ?7)",
          {league, season, entity, points.entityData.value_or(""), Find(league, season, entity).tier,
           std::min(points.point, kMostPoints), kMostPoints});
    return {};
  }

 private:
  // Seasons are whole weeks counted from kFirstMonday: ten and a half weeks after it, season 10 is
  // running and 9 is the previous one. Within the class this name hides the type services::Season,
  // which therefore has to be written in full.
  std::int64_t Season(bool isPrevious) const { return (m_server.Time() - kFirstMonday) / kWeek - isPrevious; }

  std::map<std::string, std::int64_t> ReadTables() {  // how many tiers each league has
    const JsonValue tables = ReferenceTables(m_database).Select({"Leagues_2_1", "LeagueDivisions_2_4"});
    std::map<std::string, std::int64_t> tiersOfDivisions, leagues;
    // Divisions are counted first, because leagues only refer to them. A league with two divisions
    // of 3 and 2 tiers has 5; a reference to an unknown division adds 0.
    for (auto& entity : tables["LeagueDivisions_2_4"]["entities"]) {
      auto& division = entity["document"];
      tiersOfDivisions[division["reference"]] = std::int64_t(division["leagueTiers"].size());
    }
    for (auto& entity : tables["Leagues_2_1"]["entities"]) {
      auto& league = entity["document"];
      for (auto& division : league["leagueDivisions"]) leagues[league["leagueId"]] += tiersOfDivisions[division];
    }
    return leagues;
  }
  // The result is at least 1, so callers may take count - 1 as the highest tier.
  std::int64_t CountTiers(const std::string& league) {
    const auto leagues = ReadTables();
    const auto found = leagues.find(league);
    if (found == leagues.end() || found->second == 0) throw ServiceError(404, "there is no such league");
    return found->second;
  }

  static JsonValue Describe(std::int64_t season, std::int64_t count) {
    JsonValue tiers = JsonValue::array();
    // The lowest tier has no way down and the highest none up: of three tiers, 0 only promotes, 1
    // does both and 2 only demotes.
    for (std::int64_t index = 0; index < count; ++index)
      tiers.push_back(
          {{"index", index},
           {"seasonEndPromote", index + 1 < count ? "RANK_STRATEGY" : "UNKNOWN"},
           {"seasonEndDemote", index > 0 ? "RANK_STRATEGY" : "UNKNOWN"},
           {"strategyOptions",
            {{"RANK_STRATEGY_TOP", std::to_string(kMovers)}, {"RANK_STRATEGY_BOTTOM", std::to_string(kMovers)}}}});
    const std::int64_t start = kFirstMonday + season * kWeek;
    return {{"curStartTime", start}, {"curEndTime", start + kWeek}, {"tiers", tiers}};
  }

  // The ranks run through the whole tier, while top limits just the list. Find relies on this: it
  // passes 0 and still gets the club's rank and the number of clubs. selfEntity stays null if the
  // club isn't in this tier.
  JsonValue DescribeTier(const std::string& league, std::int64_t season, std::int64_t tier, std::int64_t top,
                         const std::string& self) {
    JsonValue described{{"tierIndex", tier}, {"topEntities", JsonValue::array()}, {"selfEntity", nullptr}};
    std::int64_t rank = 0;
    for (auto& club : FindClubs(league, season, tier)) {
      const JsonValue entity{
          {"entityId", club.id}, {"entityData", club.data}, {"point", club.points}, {"rank", ++rank}};
      if (rank <= top) described["topEntities"].push_back(entity);
      if (club.id == self) described["selfEntity"] = entity;
    }
    described["totalEntityNumber"] = rank;
    return described;
  }

  // Regulars collect also while a player rests: his club has its place from his first look on, not only from his first
  // points.
  void EnterSeason(const std::string& league, std::int64_t season, const std::string& entity) {
    const services::Season period = PeriodOf(season);
    if (GetContributions(m_server, entity, period, m_server.Time()) == 0) return;
    // The new row takes over the data of the club's latest earlier one, with 0 points and the tier
    // that follows from it. A club without an earlier row isn't entered, as the SELECT then finds
    // nothing, and a row that the season already has is left as it is.
    m_database.Run(
        "INSERT OR IGNORE INTO league_points (league, season, entity, data, tier, points)"
        " SELECT league, ?2, entity, data, ?4, 0 FROM league_points"
        " WHERE league = ?1 AND entity = ?3 AND season < ?2 ORDER BY season DESC LIMIT 1",
        {league, season, entity, Find(league, season, entity).tier});
  }

  static services::Season PeriodOf(std::int64_t season) {
    const std::int64_t start = kFirstMonday + season * kWeek;
    return {start, start + kWeek};
  }

  // The best one first. What regulars bring to a club isn't posted: it follows from the time.
  std::vector<Rival> FindClubs(const std::string& league, std::int64_t season, std::int64_t tier) {
    const services::Season period = PeriodOf(season);
    std::vector<Rival> clubs;
    for (auto& row : m_database.Run("SELECT entity, data, points FROM league_points"
                                    " WHERE league = ? AND season = ? AND tier = ?",
                                    {league, season, tier}))
      clubs.push_back(
          {row.Text(0), row.Text(1), row.Int(2) + GetContributions(m_server, row.Text(0), period, m_server.Time())});
    // The query asks for any season on purpose: a rival that has ever had a row in this league is
    // placed by its rows, and would otherwise be listed twice or in two tiers.
    for (auto& rival : GetRivals(m_server, tier, period, m_server.Time()))
      if (m_database.Run("SELECT 1 FROM league_points WHERE league = ? AND entity = ?", {league, rival.id}).empty())
        clubs.push_back(rival);
    // The swapped sides sort points downwards and ids upwards. B with 50, A with 50 and C with 70
    // become C, A, B, so equal points give the same ranks each time.
    std::ranges::sort(clubs, [](auto& a, auto& b) { return std::tie(b.points, a.id) < std::tie(a.points, b.id); });
    return clubs;
  }

  // Starts from the club's latest row up to the season asked for. Without one the club begins in
  // tier 0.
  Standing Find(const std::string& league, std::int64_t season, const std::string& entity) {
    const auto rows = m_database.Run(
        "SELECT season, tier, points, data FROM league_points"
        " WHERE league = ? AND entity = ? AND season <= ? ORDER BY season DESC LIMIT 1",
        {league, entity, season});
    if (rows.empty()) return {};
    const std::int64_t last = rows[0].Int(0), tier = rows[0].Int(1);
    const JsonValue place = DescribeTier(league, last, tier, 0, entity);
    // selfEntity can't be null here, since the row just found puts the club into this very tier
    // and season.
    const std::int64_t rank = place["selfEntity"]["rank"], count = place["totalEntityNumber"];
    if (last == season) return {tier, rank, rows[0].Int(2), rows[0].Text(3)};
    // An older row means that the club has moved since, by one tier at most, however many weeks it
    // missed. Of 10 clubs, ranks 1 to 3 go up and 8 to 10 go down. Going up is tested first, so in
    // a tier of 4 the third rises and only the fourth falls. At either end of the league the club
    // stays where it is.
    if (rank <= kMovers) return {std::min(tier + 1, CountTiers(league) - 1)};
    return {rank > count - kMovers ? std::max<std::int64_t>(tier - 1, 0) : tier};
  }

  Server& m_server;
  engine::Database& m_database;
};

}  // namespace

// Making the object creates the table, so it exists before the first address is registered.
void AddLeagues(Server& server) {
  auto leagues = std::make_shared<Leagues>(server);
  server.On("POST", "/league/api/leagues/{league}", leagues, &Leagues::ReadLeague);
  server.On("POST", "/league/api/leagues/{league}/tiers/{tier}", leagues, &Leagues::ReadTier);
  server.On("GET", "/league/api/leagues/{league}/entities/{entity}", leagues, &Leagues::ReadEntity);
  server.On("POST", "/league/api/entities/{entity}", leagues, &Leagues::TakePoints);
}

}  // namespace services
