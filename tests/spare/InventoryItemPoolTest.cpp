/*
 * Checks that a pool of three numbered items hands out each one once and reuses what is returned.
 */
#include <gtest/gtest.h>

#include "kit/RealGame.h"
#include "spare/InventoryItemPool.h"

TEST(InventoryItemPool, HandsOutWhatIsFree) {
  RealGame game;
  InventoryItemPool<Item> pool("goal", 3, game->m_inventory);
  std::vector<std::shared_ptr<Item>> taken;
  while (auto item = pool.Get()) taken.push_back(item);
  ASSERT_EQ(taken.size(), 3u);
  pool.Return(*taken[1]);
  // The items are goal_0 to goal_2, and only goal_1 is free at this point.
  EXPECT_EQ(pool.Claim("goal_3"), nullptr) << "there is none";
  EXPECT_EQ(pool.Claim("goal_0"), nullptr) << "it is in use";
  const auto again = pool.Get();
  ASSERT_TRUE(again);
  EXPECT_EQ(again->GetReference(), "goal_1");
  EXPECT_EQ(pool.GetAll().size(), 3u);
}
