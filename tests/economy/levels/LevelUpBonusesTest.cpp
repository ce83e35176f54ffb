/*
 * Looks up which row of bonuses pays at a level, and that nothing is found before OnDataUpdated.
 */
#include <gtest/gtest.h>

#include "economy/levels/LevelUpBonuses.h"
#include "kit/EconomyGame.h"

namespace {

TEST(LevelUpBonuses, TheNearestRowPays) {
  EconomyGame game;
  std::vector<RDLevelUpBonus> rows;
  for (int level : {5, 15, 12, 12}) {
    rows.emplace_back().maxLevel = level;
    rows.back().reference = rows.back().rewardSetReference = std::to_string(rows.size());
  }
  game.store.Data().LevelUpBonuses_2_1->SetDocuments(rows);
  LevelUpBonuses bonuses(&game.store);
  EXPECT_EQ(bonuses.GetBonusRefAtLevel(10), "");
  bonuses.OnDataUpdated();
  // Level 10 takes the smallest maximum not below it, 12; of the two such rows the first wins.
  for (auto [level, row] : {std::pair{1, "1"}, {5, "1"}, {10, "3"}, {13, "2"}, {16, ""}})
    EXPECT_EQ(bonuses.GetBonusRefAtLevel(level), row) << level;
}

}  // namespace
