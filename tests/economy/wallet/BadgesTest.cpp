/*
 * Checks that a badge survives from one offline game to the next on the same device, both when it
 * is set and when it is cleared.
 */
#include <gtest/gtest.h>

#include "economy/wallet/Badges.h"
#include "kit/EconomyGame.h"
#include "kit/OneDevice.h"

TEST(Badges, StayOnUntilTheyAreSeenThroughRestartsOffline) {
  OneDevice device;
  for (const bool isSeen : {false, true}) {
    EconomyGame game;
    game.SetOnline(false);
    EXPECT_EQ(game->m_badges->IsBadgeActive("max_bet_badge"), isSeen);
    game->m_badges->SetBadge("max_bet_badge", !isSeen);
    game.Step(1, 2);
  }
  EXPECT_FALSE(EconomyGame()->m_badges->IsBadgeActive("max_bet_badge"));
}
