#include "economy/levels/ExpUtils.h"

#include <cmath>

// Single precision up to the division: in double precision some high levels would cost 10 more or less.
std::int64_t ExpUtils::ExpRequiredToLevelUp(int currentLevel) {
  const float exact = EXP_MULTIPLIER * std::pow(float(currentLevel), EXP_EXPONENT);
  return std::int64_t(std::floor(double(exact) / 10) * 10);
}

int ExpUtils::CurrentLevel(std::int64_t cumulativeExp) {
  int level = 0;
  while (cumulativeExp >= 0) cumulativeExp -= ExpRequiredToLevelUp(++level);
  return level;
}

std::int64_t ExpUtils::TotalExpForLevel(int level) {
  std::int64_t total = 0;
  for (int i = 1; i < level; ++i) total += ExpRequiredToLevelUp(i);
  return total;
}
