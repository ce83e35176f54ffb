// The screens that a player walks through, painted in parts and as a whole.
#include <gtest/gtest.h>

#include "engine/card/Display.h"
#include "kit/ScreenGame.h"

// The largest difference of a colour, out of 255, and where it is.
static std::string FindDifference(const engine::Pixels& one, const engine::Pixels& other, int& largest) {
  std::string where;
  largest = 0;
  for (std::size_t i = 0; i < one.argb.size(); ++i) {
    for (int shift = 0; shift < 24; shift += 8) {
      const int difference = std::abs(int(one.argb[i] >> shift & 255) - int(other.argb[i] >> shift & 255));
      if (difference <= largest) continue;
      largest = difference;
      where = std::to_string(i % std::size_t(one.width)) + "," + std::to_string(i / std::size_t(one.width));
    }
  }
  return where;
}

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
      // Software rounds each layer in one of two ways, by what else is painted near it. Nobody sees that.
      int difference = 0;
      const std::string where = FindDifference(seen, engine::TakePicture(display), difference);
      EXPECT_LE(difference, 8) << screen << ", picture " << picture << ", at " << where;
    }
  }
}
