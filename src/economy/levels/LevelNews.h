// Levels that a player has reached and hasn't been told of yet, and what they have paid. The device remembers them, so
// that he hears of them also when he was in a hurry, away, or has closed the game.
#pragma once
#include <optional>

#include "engine/base/Record.h"

struct LevelNews {
  std::string player;
  int levelBefore = 0, levelAfter = 0;
  engine::OrderedMap<std::string, int> paid;  // by item
  JSON_RECORD(LevelNews, player, levelBefore, levelAfter, paid)

  static std::optional<LevelNews> Get(const std::string& player);
  static void Add(const LevelNews& news);         // to those that wait already
  static void Forget(const std::string& player);  // he knows
};
