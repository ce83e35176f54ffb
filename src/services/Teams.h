// The regulars in team events: they belong to all teams alike, so that a lone player sees a race.
#pragma once
#include <string>
#include <vector>

#include "services/Regulars.h"
#include "services/Server.h"

namespace services {

struct TeamScore {
  std::string team;  // its name
  std::string data;  // as players post it
  std::int64_t score;
};

// What they have won by that time on a board of such an event, "island_regatta|Penguins|1768521600": each of them on
// that of his team, or all for their teams on that of the teams. They play for as much as the first player who came to
// the event, so that his rounds matter, however much he bets.
std::vector<RegularScore> ScoreCrew(Server& server, const std::string& board, std::int64_t startTime,
                                    std::int64_t endTime, std::int64_t time);
std::vector<TeamScore> ScoreTeams(Server& server, const std::string& board, std::int64_t startTime,
                                  std::int64_t endTime, std::int64_t time);

// About the highest bet that is open to a player, which grows with his experience.
int StakeOf(engine::Database& database, const std::string& player);

// The name of the player's team in the event that such a board belongs to; empty without one.
std::string TeamOf(Server& server, const std::string& board, const std::string& player);

}  // namespace services
