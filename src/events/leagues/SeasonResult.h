// How a season has ended for the player, for the screen that tells him.
#pragma once
#include <string>
#include <vector>

#include "engine/base/Record.h"

struct SeasonResult {
  struct Prize {
    std::string item;
    int quantity = 0;
    JSON_RECORD(Prize, item, quantity)
  };
  std::string league;            // its reference
  std::string clubId, clubData;  // the club and its name and sign, as it posts them with its points
  int tier = 0;                  // in which the club has played
  int clubRank = 0;
  int ownRank = 0;            // among its members; -1: he has brought nothing
  std::vector<Prize> prizes;  // which lie in the inbox
  JSON_RECORD(SeasonResult, league, clubId, clubData, tier, clubRank, ownRank, prizes)
};
