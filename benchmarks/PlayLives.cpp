// Lets players of several kinds live with the game as it ships, and prints how far they get, what comes back of their
// coins and from where, how often they run out of them, and when something new opens.
//
//   play_lives 20 30              twenty players of each kind for thirty days
//   play_lives 20 30 "in a club"  those kinds whose name has it; side by side, they are done sooner
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <set>

#include "PlayerLife.h"
#include "engine/base/Log.h"

namespace {

// A field that a row leaves out keeps its default from Habits. `cards` is the index of a stage's
// card option and not a number of cards, and a negative one lets PlayerLife draw an option for
// each round. His coins divided by `caution` are the most he wants to bet, so 1 risks all he has.
// The names are also what the third argument searches: "an hour, only" picks three rows.
constexpr Habits kKinds[] = {
    {.name = "some rounds a day", .visits = 3, .minutes = 3},
    {.name = "an hour a day, with care", .visits = 3, .minutes = 20},
    {.name = "the same, in a club", .visits = 3, .minutes = 20, .isInClub = true},
    {.name = "an hour a day, always all in", .visits = 3, .minutes = 20, .caution = 1, .watchesVideos = true},
    {.name = "all in, and $10 a week",
     .visits = 3,
     .minutes = 20,
     .caution = 1,
     .watchesVideos = true,
     .dollarsInAWeek = 10},
    {.name = "a quarter of an hour a day", .visits = 1, .minutes = 15},
    {.name = "an hour, on weekends only", .visits = 3, .minutes = 20, .isAwayInTheWeek = true},
    {.name = "an hour, only by hand", .visits = 3, .minutes = 20, .cards = 0},
    {.name = "an hour, only two cards", .visits = 3, .minutes = 20, .cards = 1},
    {.name = "an hour, only fifteen", .visits = 3, .minutes = 20, .cards = 2},
};
// Midnight in UTC, so that whole days added to it keep the hours of the visits. It is a Friday,
// which matters to those who play on weekends only.
constexpr std::int64_t kFirstDay = 1'798'761'600;  // 1 January 2027

using Moments = std::vector<PlayerLife::Moment>;

// What is so for one in ten, half, and nine in ten of them.
template <class Get>
std::string Spread(const Moments& moments, Get get) {
  // Needs at least one moment. Live() makes an entry of Kind::after only by adding to it, so none
  // is empty there.
  std::vector<double> values;
  for (auto& moment : moments) values.push_back(double(get(moment)));
  std::ranges::sort(values);
  // The index is cut down to a whole number: of 20 sorted values, 0.1 takes index 1 (1.9), 0.5
  // takes 9 (9.5) and 0.9 takes 17 (17.1).
  auto at = [&](double share) { return values[std::size_t(share * double(values.size() - 1))]; };
  return fmt::format("{:>12.0f}{:>12.0f}{:>12.0f}", at(0.1), at(0.5), at(0.9));
}
template <class Get>
double Middle(Moments moments, Get get) {
  // Works on its own copy, because nth_element reorders it. Of an even count it takes the upper of
  // the two in the middle, so index 10 of 20, where Spread takes 9.
  const auto half = moments.begin() + std::ptrdiff_t(moments.size() / 2);
  std::ranges::nth_element(moments, half, {}, get);
  return double(get(*half));
}

// Each period begins the day after the one before it ends, so the three of Live() share no day.
struct Period {
  int days;  // the last of them
  PlayerLife::Sums coins, gems;
};

struct Kind {
  Habits habits;
  // A fraction of a day sorts before day 1, which puts the minutes first when the map is printed:
  // 15 minutes have the key 15 / 1440, about 0.0104.
  std::map<double, Moments> after;  // by days; parts of the first day are minutes of play
  std::vector<Period> periods;
  // Index i has the moments at which players reached level i + 1, with index 0 for their start. A
  // player who got less far adds nothing, so the size tells how many reached the level.
  std::vector<Moments> levels;
  // In seconds, one for each visit that ended for lack of coins, of all players together.
  std::vector<double> waits;
  std::vector<PlayerLife::Race> races;
  std::vector<std::vector<PlayerLife::Day>> days;  // by player
  std::vector<int> daysRanks, weeksRanks;
  // `broke` counts players with at least one wait, however many they had.
  int players = 0, broke = 0, letters = 0;
};

constexpr double kMinute = 1. / 1440;

Kind Live(const Habits& habits, int players, int days) {
  // The last day must come after day 7, or the third period would be empty or out of order. main()
  // sees to that with at least eight days.
  Kind kind{.habits = habits, .periods = {{1, {}, {}}, {7, {}, {}}, {days, {}, {}}}, .players = players};
  for (int player = 0; player < players; ++player) {
    // 29 days are four weeks and one day, so each player also starts one weekday later than the
    // one before.
    PlayerLife life(habits, kFirstDay + player * 29 * 86'400);  // in all events' weeks, and in other races
    // Falls toward the end, so that the next mark is at the back and pop_back() removes it.
    std::vector<double> marks{60, 30, 15, 5};
    // Called after each round. The loop takes several marks if one round passes them, and a moment
    // can be somewhat later than its mark, since it is noted only when a round has ended. Whoever
    // plays less than an hour in all has no entry for 60.
    life.onRound = [&] {
      for (; !marks.empty() && life.Now().seconds >= marks.back() * 60; marks.pop_back())
        kind.after[marks.back() * kMinute].push_back(life.Now());
    };
    auto period = kind.periods.begin();
    for (int day = 1; day <= days; ++day) {
      life.LiveDay();
      // For 30 days these are the days 1, 2, 3, 7, 14, 21, 28 and 30, each of them once.
      if (day <= 3 || day % 7 == 0 || day == days) kind.after[day].push_back(life.Now());
      if (day > period->days) ++period;
      // The exchange leaves the life's books empty, so that a day's sums are added once and to the
      // right period. What the constructor booked, the coins at the start, falls into day 1.
      for (auto& [source, sum] : std::exchange(life.coins, {})) period->coins[source] += sum;
      for (auto& [source, sum] : std::exchange(life.gems, {})) period->gems[source] += sum;
    }
    // Grows to the highest level of any player so far, and leaves what earlier players added.
    kind.levels.resize(std::max(kind.levels.size(), life.levels.size()));
    for (std::size_t i = 0; i < life.levels.size(); ++i) kind.levels[i].push_back(life.levels[i]);
    kind.broke += !life.waits.empty();
    kind.waits.insert(kind.waits.end(), life.waits.begin(), life.waits.end());
    kind.races.insert(kind.races.end(), life.races.begin(), life.races.end());
    kind.days.push_back(life.days);
    kind.letters += life.letters;
    kind.daysRanks.insert(kind.daysRanks.end(), life.daysRanks.begin(), life.daysRanks.end());
    kind.weeksRanks.insert(kind.weeksRanks.end(), life.weeksRanks.begin(), life.weeksRanks.end());
  }
  return kind;
}

void PrintProgress(const Kind& kind) {
  fmt::print("\n{}, {} players\n", kind.habits.name, kind.players);
  fmt::print(
      "after        rounds   level: one in ten, half, nine in ten   coins: the same                     "
      "highest bets   daily bonus   gems   tickets\n");
  // Every column has a middle of its own, so a row needn't describe any one player.
  for (auto& [days, moments] : kind.after)
    fmt::print(
        "{:<12}{:>7.0f}{}{}{:>15.0f}{:>14.0f}{:>7.0f}{:>10.0f}\n",
        days < 1 ? fmt::format("{:.0f} minutes", days / kMinute) : fmt::format("{:.0f} days", days),
        Middle(moments, [](auto& now) { return now.rounds; }), Spread(moments, [](auto& now) { return now.level; }),
        Spread(moments, [](auto& now) { return now.coins; }),
        Middle(moments, [](auto& now) { return now.coins / std::max(now.highestBet, 1); }),
        Middle(moments, [](auto& now) { return now.dailyBonus; }), Middle(moments, [](auto& now) { return now.gems; }),
        Middle(moments, [](auto& now) { return now.tickets; }));
  double waited = 0;
  for (const double seconds : kind.waits) waited += seconds / 60;
  // The times are shared among those who ran out, and the minutes among the waits. If 5 of 20
  // players had 10 waits, this prints 25 % and 2.0 times each. The two max() keep it from dividing
  // by zero when nobody ran out.
  fmt::print("out of coins: {:.0f} % of the players, {:.1f} times each, for {:.0f} minutes\n",
             100. * kind.broke / kind.players, double(kind.waits.size()) / std::max(kind.broke, 1),
             waited / double(std::max<std::size_t>(kind.waits.size(), 1)));
}

// Whether there is something to come back for: new things, prizes that are left, and a place to fight for.
void PrintDays(const Kind& kind) {
  // `from` is outside and `to` inside, so that 0 to 7 and 7 to 30 share no day. Days number from
  // 1. Those on which a weekend player stays away have no record, and don't lower his share.
  const auto share = [&](bool PlayerLife::Day::*isSo, int from, int to) {
    int count = 0, all = 0;
    for (auto& days : kind.days)
      for (auto& day : days)
        if (day.number > from && day.number <= to) count += day.*isSo, ++all;
    // Empty text leaves the column blank when no day falls into it, as the last one in a run of 30
    // days.
    return all > 0 ? fmt::format("{:.0f} %", 100. * count / all) : "";
  };
  fmt::print("days                   first week   up to day 30    later\n");
  // The first pair sets the type for the list, so the others can do with braces.
  for (auto& [what, isSo] : {std::pair("bring something new", &PlayerLife::Day::isNew),
                             {"  or a dauber's level", &PlayerLife::Day::hasGrown},
                             {"end with all taken", &PlayerLife::Day::isAllTaken},
                             {"  of events", &PlayerLife::Day::areEventsTaken},
                             {"  of the week's goals", &PlayerLife::Day::areGoalsTaken},
                             {"  of the trail", &PlayerLife::Day::isTrailTaken}})
    fmt::print("  {:<21}{:>10}{:>15}{:>9}\n", what, share(isSo, 0, 7), share(isSo, 7, 30), share(isSo, 30, 999));
  fmt::print("letters with prizes: {:.1f} a day\n",
             double(kind.letters) / double(kind.days.size() * kind.days[0].size()));
  fmt::print("places                      first   second, third   to tenth    later\n");
  for (auto& [what, ranks] : {std::pair("of the day", &kind.daysRanks), {"of the week", &kind.weeksRanks}}) {
    // `ranks` gets a copy of the pointer by name, because some compilers don't let a lambda
    // capture a structured binding.
    const auto count = [&, ranks = ranks](int best, int worst) {
      return std::ranges::count_if(*ranks, [&](int rank) { return rank >= best && rank <= worst; });
    };
    fmt::print("  {:<21}{:>10}{:>16}{:>11}{:>9}\n", what, count(1, 1), count(2, 3), count(4, 10), count(11, 9999));
  }
}

// With `paid`, the sums are for every 100 spent on that source, and each period must have an entry
// for it, since at() throws without one. With an empty `paid` they are for each player.
void PrintSources(const Kind& kind, const char* what, PlayerLife::Sums Period::*sums, const std::string& paid) {
  // Gathered from all periods first, so that each row has a number in every column, 0 where a
  // period lacks the source.
  std::set<std::string> sources;
  for (auto& period : kind.periods)
    for (auto& [source, sum] : period.*sums) sources.insert(source);
  fmt::print("{:<24}", what);
  int from = 1;
  for (auto& period : kind.periods) {
    fmt::print("{:>16}", fmt::format("day {} to {}", from, period.days));
    from = period.days + 1;
  }
  fmt::print("\n");
  std::vector<double> all(kind.periods.size());
  for (auto& source : sources) {
    fmt::print("  {:<22}", source);
    for (std::size_t i = 0; i < all.size(); ++i) {
      auto& period = kind.periods[i].*sums;
      const double part = period.contains(source) ? period.at(source) : 0;
      // What is paid is booked as a negative sum, hence the minus. With bets of -50'000 and 40'000
      // from rounds, the divisor is 500: rounds show 80.0 and the bets themselves -100.0.
      const double share = part / (!paid.empty() ? -period.at(paid) / 100 : kind.players);
      // The bets stay out of the total, which so reads as what comes back of 100. Any other source
      // with a negative sum lowers it.
      if (source != paid) all[i] += share;
      fmt::print("{:>16.1f}", share);
    }
    fmt::print("\n");
  }
  fmt::print("  {:<22}", "together");
  for (const double sum : all) fmt::print("{:>16.1f}", sum);
  fmt::print("\n");
}

// Each place of the team and each within it should come at times, on every level.
void PrintRaces(const Kind& kind) {
  fmt::print("Island Regatta        races   his team: first, second, third   he in it: 1   2 to 3   4 to 6    later\n");
  for (const auto& [from, to] : {std::pair(1, 15), {16, 30}, {31, 126}}) {
    std::vector<PlayerLife::Race> races;
    std::ranges::copy_if(kind.races, std::back_inserter(races),
                         [&](auto& race) { return race.level >= from && race.level <= to; });
    // Takes the field as a pointer to member, so that the same count serves the team's rank and
    // his own in it.
    const auto count = [&](int PlayerLife::Race::*rank, int best, int worst) {
      return std::ranges::count_if(races, [&](auto& race) { return race.*rank >= best && race.*rank <= worst; });
    };
    fmt::print("  {:<20}{:>5}{:>19}{:>8}{:>7}{:>16}{:>9}{:>9}{:>9}\n", fmt::format("level {} to {}", from, to),
               races.size(), count(&PlayerLife::Race::teamRank, 1, 1), count(&PlayerLife::Race::teamRank, 2, 2),
               count(&PlayerLife::Race::teamRank, 3, 3), count(&PlayerLife::Race::rank, 1, 1),
               count(&PlayerLife::Race::rank, 2, 3), count(&PlayerLife::Race::rank, 4, 6),
               count(&PlayerLife::Race::rank, 7, 99));
  }
}

// What the tables open at a level.
std::string WhatOpens(RoundGame& game, int level) {
  std::string all;
  auto add = [&](const std::string& what) { all += (all.empty() ? "" : ", ") + what; };
  // Equal and not at most, so that a stage is named on the one row where it opens.
  for (auto& stage : game->m_stages->GetAllStages())
    if (stage->GetUnlockLevel() == level) add(stage->m_stage->name);
  for (auto& gate : game.Data().LevelGates_2_4->GetDocuments())
    if (gate->unlockLevel == level) add(gate->reference);
  const auto highestBet = [&](int atLevel) {
    int highest = 0;
    for (auto& stage : game->m_stages->GetAllStages())
      if (stage->GetUnlockLevel() <= atLevel) highest = std::max(highest, stage->GetMaxBetPerRound(atLevel));
    return highest;
  };
  // Compares with the level before, so only a rise is named. PrintLevels asks from level 2 on.
  if (highestBet(level) > highestBet(level - 1)) add(fmt::format("bets of {}", highestBet(level)));
  const auto prize = game->m_levelUpBonuses->GetBonusRefAtLevel(level);
  if (prize != game->m_levelUpBonuses->GetBonusRefAtLevel(level - 1)) {
    // A missing group gives an empty list. Both arms make a temporary vector, which the loop keeps
    // alive until its end.
    const auto rewards = game->m_rewardGroups->Get(prize);
    for (auto& reward : rewards ? rewards->Rewards : std::vector<Reward>())
      if (game->m_daubers->Get(reward.ItemName)) add(reward.ItemName);
  }
  return all;
}

void PrintLevels(const std::vector<Kind>& kinds) {
  fmt::print("\nlevel   hours of play (day), for half of each kind\n");
  RoundGame game;
  // Starts at 1, as index 0 is the start of the life. The last row is level 126.
  for (std::size_t i = 1; i < 126; ++i) {
    std::string row;
    bool isReached = false;
    for (auto& kind : kinds) {
      // More than half must have come this far, so 11 of 20. The middle below is taken among those
      // who did, not among all players.
      const bool isHere = i < kind.levels.size() && int(kind.levels[i].size()) > kind.players / 2;
      isReached |= isHere;
      row += fmt::format(
          "{:>14}",
          isHere ? fmt::format("{:.1f} ({:.0f})", Middle(kind.levels[i], [](auto& now) { return now.seconds; }) / 3600,
                               std::floor(Middle(kind.levels[i], [](auto& now) { return now.time; }) / 86'400) + 1)
                 : "");
    }
    // Whoever reached a level has passed all below it, so no later row could have a number either.
    if (!isReached) break;
    fmt::print("{:>5}{}   {}\n", i + 1, row, WhatOpens(game, int(i) + 1));
  }
}

}  // namespace

int main(int argc, char** argv) {
  engine::SetLogLevel(0);
  engine::SetLogSink([](auto&) {});
  const int players = argc > 1 ? std::atoi(argv[1]) : 20, days = argc > 2 ? std::atoi(argv[2]) : 30;
  std::vector<Kind> kinds;
  for (auto& habits : kKinds) {
    if (argc > 3 && std::string_view(habits.name).find(argv[3]) == std::string_view::npos) continue;
    // Fewer than eight days are raised to eight, so "20 3" runs for eight.
    kinds.push_back(Live(habits, players, std::max(days, 8)));
    PrintProgress(kinds.back());
    PrintDays(kinds.back());
    PrintSources(kinds.back(), "coins for 100 in bets", &Period::coins, "bets");
    PrintSources(kinds.back(), "gems for each player", &Period::gems, "");
    PrintRaces(kinds.back());
  }
  // Comes last because it needs every kind side by side. Its columns have no names and follow the
  // order in which the kinds were printed.
  PrintLevels(kinds);
}
