// One run of the game in a process of its own: a player who opens his inbox and plays, until death comes at any moment,
// in the middle of whatever the game does.
//
// A listener gives each change of his items a number, which an item of its own carries along, and writes both to a
// journal. So whoever finds his items later, on the device or at the services, knows which changes are in them.
#pragma once
#include <filesystem>
#include <string>

struct LifePlan {
  std::string services;  // their address
  // A line each: number, the number before it, life and frame, item, new quantity, difference.
  std::filesystem::path journal;
  int life = 0;
  int firstChange = 1;     // its number
  int changesToLive = 0;   // 0: he opens all that is there, and ends the game himself
  int millisecondsToLive;  // after the last of them
};

int Live(const LifePlan& plan);  // in a home of its own; answers 0 when all went well
