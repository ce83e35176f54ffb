// People who play every day, so that nobody is alone on a leaderboard.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace services {

struct Regular {
  std::string userId;  // as a player
  std::string person;  // in the social network
  std::string first, last, portrait;
  std::string dauber;
};
const std::vector<Regular>& GetRegulars();
const Regular* FindRegular(const std::string& userIdOrPerson);

struct RegularScore {
  const Regular* who;
  int score;
};
// What they have won on a board by that time. It follows from the board's name, so that everybody sees the same, and
// grows till the period's end. The tenth of them has `tenth` in the end: who plays for an hour can be before him.
inline constexpr int kTenthByPoints = 3'500;
struct Crew {
  int index = 0, count = 1;  // one of so many, over which all of them are spread
};
std::vector<RegularScore> ScoreRegulars(const std::string& board, std::int64_t startTime, std::int64_t endTime,
                                        std::int64_t time, int tenth, Crew crew = {});

// From 0 to 1, the same on every machine.
double Draw(const std::string& text);

}  // namespace services
