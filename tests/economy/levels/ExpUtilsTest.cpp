/*
 * Compares the level curve in both directions, from experience to level and from level to the
 * total it starts at.
 */
#include <gtest/gtest.h>

#include "economy/levels/ExpUtils.h"

namespace {

TEST(ExpUtils, LevelsFollowFromExperience) {
  EXPECT_EQ(ExpUtils::ExpRequiredToLevelUp(3), 1920);
  EXPECT_EQ(ExpUtils::ExpRequiredToLevelUp(10), 55490);
  // Each threshold is tried from both sides: 89 is still level 1, 90 is level 2.
  for (auto [experience, level] : {std::pair{-1, 0}, {0, 1}, {89, 1}, {90, 2}, {709, 2}, {710, 3}, {2147483647, 126}})
    EXPECT_EQ(ExpUtils::CurrentLevel(experience), level) << experience;
}

TEST(ExpUtils, ALevelBeginsWithItsTotal) {
  EXPECT_EQ(ExpUtils::TotalExpForLevel(0), 0);
  EXPECT_EQ(ExpUtils::TotalExpForLevel(1), 0);
  // 126 is the last level whose total fits an int.
  for (int level = 2; level < 127; ++level) {
    const auto total = ExpUtils::TotalExpForLevel(level);
    EXPECT_EQ(ExpUtils::CurrentLevel(total), level);
    EXPECT_EQ(ExpUtils::CurrentLevel(total - 1), level - 1);
  }
}

}  // namespace
