/*
 * Founds the clubs of the regulars and works out what they score in the league and in events.
 * Clubs and memberships are stored in the database, but points are not: they are computed for the
 * time that is asked for, through ScoreRegulars. FoundClubsOfRegulars has to run first, because
 * GetRivals gives nothing until the clubs exist. Event scores start from the single regulars and
 * are added up by the club each of them is in at that moment.
 */
#include "services/RegularClubs.h"

#include <algorithm>
#include <cmath>

#include "competition/clubs/ClubRecords.h"
#include "engine/base/Letters.h"
#include "services/Clubs.h"

namespace services {

static constexpr int kTenthByLeaguePoints = 2'000;  // of the regulars, in a week

namespace {

// The sign is the picture sent with the name in the lowest tier. ScoreClubs makes its own from the
// icon in lower case, so "Owl" and "clubs/owl" have to stay in step.
struct RegularClub {
  const char *id, *name, *icon, *sign, *words;
  int members;
  bool isPrivate;
};
// The regulars enter them in their order; those who are left look for a club of players.
constexpr RegularClub kClubs[] = {
    {"regulars-owls", "Night Owls", "Owl", "clubs/owl", "We play when all others sleep.", 5, false},
    {"regulars-flamingos", "Pink Parade", "Flamingo", "clubs/flamingo", "Always on one leg!", 4, false},
    {"regulars-bees", "Busy Bees", "Bee", "clubs/bee", "A round before breakfast.", 4, false},
    {"regulars-whales", "Happy Whales", "Whale", "clubs/whale", "We think big.", 4, false},
    {"regulars-wolves", "Moon Pack", "Wolf", "clubs/wolf", "One for all, all for bingo.", 3, true},
    {"regulars-hedgehogs", "Slow & Steady", "Hedgehog", "clubs/hedgehog", "No hurry, but every day.", 3, true},
    {"regulars-turtles", "Red Shells", "Turtle", "clubs/turtle", "Everybody is welcome!", 2, false},
};

}  // namespace

// The clubs take 25 of the 30 regulars, one stretch after the other: 0 to 4, 5 to 8 and so on. The
// members must not add up to more than there are regulars, or the iterator would run past the end.
void FoundClubsOfRegulars(Server& server) {
  auto& database = server.GetDatabase();
  auto regular = GetRegulars().begin();
  for (auto& club : kClubs) {
    const auto first = regular;
    // This moves on before the check below, so a club that exists already still uses up its
    // members and the later clubs get the same ones as ever.
    regular += club.members;
    if (!database.Run("SELECT 1 FROM clubs WHERE id = ?", {club.id}).empty()) continue;
    ClubData data;
    data.id = club.id;
    data.name = club.name;
    data.icon = club.icon;
    data.description = club.words;
    data.isPrivate = club.isPrivate;
    data.experience = 1'500 * club.members;
    // Club and members go in together. A club that was left half founded would be skipped by the
    // check above the next time and stay without members.
    database.Transact([&] {
      database.Run("INSERT INTO clubs (id, club) VALUES (?, ?)", {club.id, engine::ToJson(data)});
      for (auto who = first; who != regular; ++who)  // the first one owns it
        database.Run("INSERT OR IGNORE INTO club_members (player, club, role, data) VALUES (?, ?, ?, ?)",
                     {who->userId, club.id, std::int64_t(who == first ? 0 : 2), who->person + "," + who->dauber});
    });
  }
}

// The first club of the list stands for them all.
bool HasClubsOfRegulars(Server& server) {
  return !server.GetDatabase().Run("SELECT 1 FROM clubs WHERE id = ?", {kClubs[0].id}).empty();
}

std::vector<std::string> FindRegularsWithoutClub(Server& server) {
  std::vector<std::string> free;
  for (auto& who : GetRegulars())
    if (server.GetDatabase().Run("SELECT 1 FROM club_members WHERE player = ?", {who.userId}).empty())
      free.push_back(who.userId);
  return free;
}

// ---------- the league

std::int64_t GetContribution(const std::string& regular, const Season& season, std::int64_t time) {
  // The end of the season is part of the text, so each season draws a new ranking. The time is
  // held at the end because the last visit of a regular may reach beyond it and would go on
  // scoring.
  for (auto& [who, score] : ScoreRegulars("season " + std::to_string(season.end), season.start, season.end,
                                          std::min(time, season.end), kTenthByLeaguePoints))
    if (who->userId == regular) return score;
  // Also the answer for a regular who has won nothing yet, since ScoreRegulars leaves him out.
  return 0;
}

std::int64_t GetContributions(Server& server, const std::string& club, const Season& season, std::int64_t time) {
  std::int64_t points = 0;
  // Real players in the club are passed over here. Each regular costs a full run of ScoreRegulars.
  for (auto& row : server.GetDatabase().Run("SELECT player FROM club_members WHERE club = ?", {club}))
    if (FindRegular(row.Text(0))) points += GetContribution(row.Text(0), season, time);
  return points;
}

std::vector<Rival> GetRivals(Server& server, std::int64_t tier, const Season& season, std::int64_t time) {
  std::vector<Rival> rivals;
  if (!HasClubsOfRegulars(server)) return rivals;
  if (tier == 0) {
    for (auto& club : kClubs)
      rivals.push_back(
          {club.id, std::string(club.name) + "," + club.sign, GetContributions(server, club.id, season, time)});
    return rivals;
  }
  static constexpr const char* kFirst[] = {"Lucky", "Merry", "Golden", "Dancing", "Royal",
                                           "Brave", "Cosy",  "Wild",   "Starry",  "Clever"};
  static constexpr std::pair<const char*, const char*> kSecond[] = {
      {"Ducks", "clubs/duck"},         {"Owls", "clubs/owl"},     {"Bees", "clubs/bee"},
      {"Flamingos", "clubs/flamingo"}, {"Whales", "clubs/whale"}, {"Turtles", "clubs/turtle"},
      {"Hedgehogs", "clubs/hedgehog"}, {"Wolves", "clubs/wolf"}};
  const std::string number = std::to_string(tier);
  const auto scores = ScoreRegulars("tier " + number + " " + std::to_string(season.end), season.start, season.end,
                                    std::min(time, season.end), kTenthByLeaguePoints);
  // From tier to tier it takes a third more, so that a club stays where its members' zeal belongs.
  const double effort = 0.5 * std::pow(1.33, tier);
  for (std::size_t place = 0; place < std::size(kSecond) && place < scores.size(); ++place) {
    const auto& [animals, sign] = kSecond[place];
    // Steps of 3 through ten words don't repeat within eight places. In tier 1 they give Merry
    // Ducks, Royal Owls, Wild Bees.
    const auto first = kFirst[(std::size_t(tier) + 3 * place) % std::size(kFirst)];
    rivals.push_back({"rivals-" + number + "-" + std::to_string(place), std::string(first) + " " + animals + "," + sign,
                      std::int64_t(scores[place].score * effort) / 10 * 10});
  }
  return rivals;
}

// ---------- events

std::vector<RegularScore> ScoreCollectors(const std::string& board, const Season& event, std::int64_t time) {
  // "carnival_event|club|1768521600" becomes "carnival_event|user|1768521600". The scores hang on
  // this text, so the club's board and the players' board show the same ones. The min keeps substr
  // from throwing when there is no bar.
  const std::string ofPlayers =
      board.substr(0, board.find('|')) + "|user" + board.substr(std::min(board.rfind('|'), board.size()));
  return ScoreRegulars(ofPlayers, event.start, event.end, std::min(time, event.end), kTenthByPoints);
}

std::vector<Rival> ScoreClubs(Server& server, const std::string& board, const Season& event, std::int64_t time) {
  std::vector<Rival> clubs;
  for (auto& [who, score] : ScoreCollectors(board, event, time)) {
    const std::string id = ClubOf(server, who->userId);
    if (id.empty()) continue;
    auto club = std::ranges::find(clubs, id, &Rival::id);
    if (club == clubs.end()) {
      const auto rows = server.GetDatabase().Run("SELECT club FROM clubs WHERE id = ?", {id});
      const auto data = engine::FromJson<ClubData>(rows.at(0).Text(0));
      std::string name = data.name;
      // The comma parts the name from the picture, so the name itself may not have one.
      std::ranges::replace(name, ',', ' ');
      // The insertion may move the vector, so the iterator is taken anew. The club starts at 0
      // because the line below adds the first member's score too.
      club = clubs.insert(club, {id, name + ",clubs/" + engine::ToLower(data.icon), 0});
    }
    club->points += score;
  }
  return clubs;
}

}  // namespace services
