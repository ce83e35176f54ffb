// The screens that a player walks through, painted in parts and as a whole.
#include <gtest/gtest.h>

#include "engine/draw/CanvasItems.h"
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
      const engine::Pixels seen = display.Read(), inWindow = engine::TakePicture(display);
      // The edges of a picture that is kept are rounded in another way than those in the window. The first small change
      // after a full repaint paints all of it.
      display.GetDamage().Add({nullptr, {{0, 0}, {1, 0}, {0, 1}}, {0, 1, 2}});
      engine::PaintFrame(display);
      EXPECT_TRUE(seen.argb == inWindow.argb || seen.argb == display.Read().argb) << screen << ", picture " << picture;
    }
  }
}
