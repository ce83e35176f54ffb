// Notes what went wrong badly enough to tell the makers of the game. The latest notes lie in a file of the player's
// own, which a report to the support can carry.
#pragma once
#include <string_view>

class CrashReporter {
 public:
  static void Report(std::string_view event);
};
