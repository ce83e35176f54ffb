// One run of the game in a process of its own, without a picture: a player who plays a round, redeems what it brought
// and goes on, until death comes at a moment that was chosen for its danger.
//
// All that shall count for him somewhere is written to a ledger outside of the game: a line for each, with its number
// and the number before it. An item of his carries the latest along. So whoever finds his items later knows which lines
// belong to the history that he has kept.
#pragma once
#include <filesystem>
#include <string>

#include "engine/base/Record.h"

struct VisitPlan {
  std::string services, player, token;  // their address, and who he is there
  std::string home, ledger;
  int firstLine = 1;
  int time = 0;            // at the services
  bool isOffline = false;  // from the lobby on
  // He dies so long after so many of these have happened: "request", "answer", "round". Never: he plays some rounds,
  // waits until all has arrived, and ends the game himself.
  std::string moment;
  int count = 0, microseconds = 0;
  JSON_RECORD(VisitPlan, services, player, token, home, ledger, firstLine, time, isOffline, moment, count, microseconds)
};

int Visit(const VisitPlan& plan);  // answers 0 when all went well
