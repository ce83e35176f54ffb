/*
 * Holds the fixed list of regulars and works out their scores on a board at a given time. Nothing
 * is stored or random: ScoreRegulars takes each choice from Draw, a hash of a text, so the same
 * board, times and crew give the same scores on every call.
 */
#include "services/Regulars.h"

#include <algorithm>
#include <cmath>

namespace services {

// Ids come from the position in the list, and the database keeps them in club memberships. A name
// put in the middle would shift all later ids, so new ones belong at the end.
static std::vector<Regular> MakeRegulars() {
  struct Name {
    const char *first, *last, *portrait, *dauber;
  };
  static constexpr Name kNames[] = {
      {"Amara", "Okafor", "tiger", "crown"},     {"Ben", "Hartley", "bear", "pineapple"},
      {"Chloé", "Martin", "panda", "rose"},      {"Diego", "Ramírez", "lion", "fire"},
      {"Elif", "Yılmaz", "cat", "moon"},         {"Farid", "Nazari", "octopus", "crab"},
      {"Grace", "Whitlock", "rabbit", "heart"},  {"Hana", "Sato", "fox", "hibiscus"},
      {"Ivan", "Petrov", "penguin", "penguin"},  {"Jada", "Brooks", "unicorn", "rainbow"},
      {"Kofi", "Mensah", "monkey", "parrot"},    {"Lotte", "de Vries", "koala", "clover"},
      {"Mateo", "Rossi", "dog", "bomb"},         {"Nina", "Kowalska", "owl", "snowflake"},
      {"Oskar", "Lindqvist", "raccoon", "bear"}, {"Priya", "Nair", "frog", "turtle"},
      {"Quinn", "O'Hara", "hamster", "shell"},   {"Rosa", "Almeida", "pig", "dolphin"},
      {"Sami", "Virtanen", "mouse", "snowman"},  {"Thuy", "Pham", "chipmunk", "gem"},
      {"Uma", "Patel", "koala", "octopus"},      {"Viktor", "Horváth", "bear", "dragon"},
      {"Wanda", "Fischer", "cat", "unicorn"},    {"Xavier", "Dubois", "fox", "dinosaur"},
      {"Yara", "Haddad", "rabbit", "heart"},     {"Zoe", "Papadaki", "panda", "crown"},
      {"Aiko", "Mori", "penguin", "snowflake"},  {"Bram", "Claes", "dog", "clover"},
      {"Carla", "Vega", "unicorn", "hibiscus"},  {"Dmitri", "Orlov", "owl", "moon"},
  };
  std::vector<Regular> regulars;
  for (auto& [first, last, portrait, dauber] : kNames) {
    const std::string number = std::to_string(regulars.size());
    regulars.push_back({"regular-" + number, std::to_string(200'200'300'400'500 + std::int64_t(regulars.size())), first,
                        last, portrait, dauber});
  }
  return regulars;
}

// Made on the first call and never changed after, so pointers to its elements stay good.
const std::vector<Regular>& GetRegulars() {
  static const auto regulars = MakeRegulars();
  return regulars;
}

const Regular* FindRegular(const std::string& userIdOrPerson) {
  const auto found = std::ranges::find_if(
      GetRegulars(), [&](auto& who) { return who.userId == userIdOrPerson || who.person == userIdOrPerson; });
  return found == GetRegulars().end() ? nullptr : &*found;
}

// Turns a text into a number from 0 up to but not including 1: an FNV-1a hash, of which the top 53
// bits are used, as many as a double holds exactly.
double Draw(const std::string& text) {
  std::uint64_t hash = 14695981039346656037u;
  for (const char letter : text) hash = (hash ^ std::uint8_t(letter)) * 1099511628211u;
  // Without this mixing, texts that differ only in their last letter, like the visits below, would
  // give almost the same number.
  hash ^= hash >> 33;
  hash *= 0xff51afd7ed558ccdu;
  return double((hash ^ hash >> 29) >> 11) / double(1ull << 53);
}

std::vector<RegularScore> ScoreRegulars(const std::string& board, std::int64_t startTime, std::int64_t endTime,
                                        std::int64_t time, int tenth, Crew crew) {
  // 2,000 gives steps of 5. Below 400 the division gives 0, which the max turns into 1.
  const int step = std::max(1, tenth / 400);  // of 50 coins, or 3 points
  const double days = std::clamp(double(endTime - startTime) / 86'400, 0.04, 30.);
  // For a week this is 4 * (1 + log2(8)) = 16 times the tenth.
  const double first = tenth * 4 * (1 + std::log2(1 + days));
  std::vector<std::pair<double, const Regular*>> order;
  // Index 1 and count 3 take the regulars 1, 4, 7 and so on. The count must be above 0 or the loop
  // would not end.
  for (std::size_t i = std::size_t(crew.index); i < GetRegulars().size(); i += std::size_t(crew.count))
    order.emplace_back(Draw(board + GetRegulars()[i].userId), &GetRegulars()[i]);
  std::ranges::sort(order);
  std::vector<RegularScore> scores;
  for (std::size_t place = 0; place < order.size(); ++place) {
    // The final score falls evenly by ratio. In a week with a tenth of 2,000, place 0 ends at
    // 32,000 and place 9 at 2,000.
    const double end = tenth * std::pow(first / tenth, 1 - double(place) / 9);
    // Everybody plays some times in a period, for as long as he likes.
    constexpr int kVisits = 12;
    double won = 0;
    for (int visit = 0; visit < kVisits; ++visit) {
      const std::string name = board + order[place].second->userId + char('a' + visit);
      // Each visit begins somewhere in its own twelfth of the period and lasts a tenth of that. In
      // a week that is 5,040 of 50,400 seconds.
      const double begin = double(startTime) + (visit + Draw(name)) / kVisits * double(endTime - startTime);
      const double length = std::max(1., 0.1 * double(endTime - startTime) / kVisits);
      // A visit gives nothing before it begins, a growing part while it lasts and its full twelfth
      // afterwards, so scores never fall as time goes on.
      won += end / kVisits * std::clamp((double(time) - begin) / length, 0., 1.);
    }
    // Rounded down to whole steps. The list keeps the order of the final places, which need not be
    // the order of the scores in the middle of a period.
    if (const int score = int(won / step) * step; score > 0) scores.push_back({order[place].second, score});
  }
  return scores;
}

}  // namespace services
