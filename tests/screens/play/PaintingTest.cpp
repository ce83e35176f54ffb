// The screens that a player walks through, painted in parts and as a whole.
#include <gtest/gtest.h>

#include "kit/ScreenGame.h"

TEST(PaintingTest, EveryScreenLooksLikeItsFullRepaint) {
  ScreenGame game;
  engine::Display display({.width = 640, .height = 360});
  game.ReachLevel(40);
  game.Choose("castle_dream");
  for (const char* screen : {"Lobby", "GameSetup", "StageMastery", "Game", "Lobby"}) {
    game.Open(screen);
    for (int picture = 0; picture < 12; ++picture) {
      game.Pass(0.2f);
      const engine::Pixels seen = display.Read();
      EXPECT_TRUE(seen.argb == engine::TakePicture(display).argb) << screen << ", picture " << picture;
    }
  }
}
