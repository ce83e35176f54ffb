/*
 * Checks that the profiler asks the game's services at each call: a reference taken before the
 * load gives a bonus of 0 at first and 5000 afterwards.
 */
#include <gtest/gtest.h>

#include "economy/player/UserProfiler.h"
#include "kit/RoundGame.h"

TEST(PlayerFacts, ComeFromServicesThatAreMadeAfterTheProfiler) {
  RoundGame game;
  auto& player = *game->m_userProfiler;
  EXPECT_EQ(player.DailyBonusAmount(), 0) << "no load is complete yet";
  game->OnLoadComplete(true);
  EXPECT_EQ(player.DailyBonusAmount(), 5000);
  EXPECT_TRUE(player.UnlockedStage("stage_1_ref"));
  game.Own("xp", 0);
  EXPECT_FALSE(player.UnlockedStage("stage_3_ref"));
  EXPECT_FALSE(player.AdjustAttribute("network"));
  EXPECT_FALSE(player.IsInClub());
}
