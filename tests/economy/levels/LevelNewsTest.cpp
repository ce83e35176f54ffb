/*
 * Collects level-ups per player until they are forgotten. Two additions become one piece of news:
 * from 3 to 4 and from 4 to 6 give 3 to 6, with 500 + 700 = 1200 coins.
 */
#include <gtest/gtest.h>

#include "economy/levels/LevelNews.h"
#include "kit/TempHome.h"

TEST(LevelNews, GrowUntilTheirPlayerKnows) {
  TempHome home;
  LevelNews::Add({"me", 3, 4, {{"coins", 500}}});
  LevelNews::Add({"me", 4, 6, {{"tokens", 3}, {"coins", 700}}});
  EXPECT_FALSE(LevelNews::Get("somebody else"));
  LevelNews::Add({"somebody else", 1, 2, {}});
  const auto news = LevelNews::Get("me");
  ASSERT_TRUE(news);
  EXPECT_EQ(news->levelBefore, 3);
  EXPECT_EQ(news->levelAfter, 6);
  EXPECT_EQ(news->paid, (engine::OrderedMap<std::string, int>{{"tokens", 3}, {"coins", 1200}}));
  LevelNews::Forget("me");
  EXPECT_FALSE(LevelNews::Get("me"));
}
