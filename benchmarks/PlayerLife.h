// A player who lives with the game. He comes some times a day, collects all that waits, plays, and buys if he is one
// who does. The local services are his, too: there he has a place on the boards and in a team, and a club if he wants
// one. What moved his coins is added up by its source.
//
//   PlayerLife life({.visits = 3, .minutes = 20, .caution = 20}, monday);
//   life.LiveDay();
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "events/boards/LeaderboardController.h"
#include "kit/RoundGame.h"
#include "services/Server.h"

struct Habits {
  const char* name = "";
  int visits = 1;              // a day
  double minutes = 10;         // of each, on the game's clock
  int caution = 20;            // so many of his bets lie in his purse
  int cards = -1;              // by hand, two or fifteen, as a stage lists them; or as it comes
  bool watchesVideos = false;  // for coins
  bool isInClub = false;       // of the regulars
  double dollarsInAWeek = 0;   // that he spends at once, on an offer or the dearest pack
  bool isAwayInTheWeek = false;
};

class PlayerLife {
 public:
  using Sums = std::map<std::string, double>;  // by source; what he has paid is below 0
  struct Moment {
    int rounds = 0;
    double seconds = 0;  // of play
    double time = 0;     // since he began
    int level = 1, coins = 0, gems = 0, tickets = 0, highestBet = 0, dailyBonus = 0;
  };

  struct Day {  // on which he played
    int number = 0;
    bool isNew = false;     // there was a stage, bet, dauber or treasure that he hadn't had before
    bool hasGrown = false;  // or a dauber's new level, or the prize of a set
    // What had no prize left in the end.
    bool areEventsTaken = false, areGoalsTaken = false, isTrailTaken = false, isAllTaken = false;
  };
  struct Race {  // in a team, to its end
    int level = 1, teamRank = 0, rank = 0;
  };

  PlayerLife(const Habits& habits, std::int64_t firstDay);
  void LiveDay();

  std::function<void()> onRound;  // whoever watches
  Moment Now() const;
  Sums coins, gems;            // since somebody cleared them
  std::vector<Moment> levels;  // when he got there, from level 1 on
  std::vector<double> waits;   // in seconds, each time that he was out of coins
  std::vector<Race> races;
  std::vector<Day> days;
  std::vector<int> daysRanks, weeksRanks;  // on the boards of all players
  int letters = 0;                         // that brought prizes of boards

 private:
  void PassUntil(double time);
  void Visit();
  bool PlayARound();
  bool GetCoins();  // when there are too few for a round
  void Collect();
  void CollectGoals();
  void CollectDauberPrizes();
  void WearStrongestDauber();
  void TakeOffers();
  void OpenBoxes();
  void Watch(int coins, const char* where);
  void Buy(double dollars);
  void Grant(const RewardGroup& goods, const std::string& name, double dollars);
  void MeetOthers();
  void NoteRank(const LeaderboardDefinition& board, int rank);
  int CountHisThings() const;
  int CountLevelsOfDaubers() const;
  bool AreEventsTaken();
  bool AreGoalsTaken(bool isTrail);  // those of the week
  void EnterClub();
  void PlayForClub();
  void AnswerRequests();
  void Book();

  const Habits m_habits;
  RoundGame m_game;
  services::Server m_services;
  std::string m_token;
  double m_firstDay, m_played = 0;
  int m_rounds = 0, m_day = 0, m_lastWeekPaid = -1, m_things = 0, m_dauberLevels = 0;
};
