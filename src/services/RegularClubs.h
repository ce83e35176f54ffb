// Clubs of the regulars, so that a player finds company in the first minute: some that he can join, and in each tier of
// a league some that play against his own. They come with the program; a test has them when it asks for them.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "services/Regulars.h"
#include "services/Server.h"

namespace services {

void FoundClubsOfRegulars(Server& server);  // those that aren't there yet
bool HasClubsOfRegulars(Server& server);
std::vector<std::string> FindRegularsWithoutClub(Server& server);

struct Season {  // a week, from Monday to Monday
  std::int64_t start, end;
};
inline constexpr std::int64_t kWeek = 7 * 24 * 3600, kFirstMonday = 4 * 24 * 3600;
// What a regular has brought to his club in that season so far.
std::int64_t GetContribution(const std::string& regular, const Season& season, std::int64_t time);
// The same of all regulars who are in the club.
std::int64_t GetContributions(Server& server, const std::string& club, const Season& season, std::int64_t time);

struct Rival {
  std::string id, data;  // as the club's own members would post it
  std::int64_t points;
};
// In the lowest tier the clubs above, and in all others some that only play there.
std::vector<Rival> GetRivals(Server& server, std::int64_t tier, const Season& season, std::int64_t time);

// In events they collect for their clubs what they collect for themselves. The board is any of the event's,
// "carnival_event|club|1768521600".
std::vector<RegularScore> ScoreCollectors(const std::string& board, const Season& event, std::int64_t time);
std::vector<Rival> ScoreClubs(Server& server, const std::string& board, const Season& event, std::int64_t time);

}  // namespace services
