// The curve between experience and levels. A player's level is stored nowhere: it follows from the experience.
#pragma once
#include <cstdint>

class ExpUtils {
 public:
  static constexpr float EXP_MULTIPLIER = 90;
  static constexpr float EXP_EXPONENT = 2.79f;

  static std::int64_t ExpRequiredToLevelUp(int currentLevel);
  static int CurrentLevel(std::int64_t cumulativeExp);  // 0 for less than nothing
  static std::int64_t TotalExpForLevel(int level);      // with which the level begins
};
