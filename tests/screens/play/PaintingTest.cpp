// The screens that a player walks through, painted in parts and as a whole.
#include <gtest/gtest.h>

#include "engine/card/Display.h"
#include "kit/ScreenGame.h"

// The largest difference of a colour, out of 255, and where it is. Of squares that are as wide as told, their mean
// counts.
static std::string FindDifference(const engine::Pixels& one, const engine::Pixels& other, int square, int& largest) {
  std::string where;
  largest = 0;
  for (int y = 0; y + square <= one.height; y += square) {
    for (int x = 0; x + square <= one.width; x += square) {
      for (int shift = 0; shift < 24; shift += 8) {
        int sum = 0;
        for (int i = 0; i < square * square; ++i) {
          const auto at = std::size_t((y + i / square) * one.width + x + i % square);
          sum += int(one.argb[at] >> shift & 255) - int(other.argb[at] >> shift & 255);
        }
        const int difference = std::abs(sum) / (square * square);
        if (difference <= largest) continue;
        largest = difference;
        where = std::to_string(x) + "," + std::to_string(y);
      }
    }
  }
  return where;
}

static void ExpectFullRepaint(engine::Display& display, const std::string& when, int square, int most) {
  const engine::Pixels seen = display.Read();
  int difference = 0;
  const std::string where = FindDifference(seen, engine::TakePicture(display), square, difference);
  EXPECT_LE(difference, most) << when << ", at " << where;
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
      // Software rounds each layer in one of two ways, by what else is painted near it. Nobody sees that.
      ExpectFullRepaint(display, screen + (", picture " + std::to_string(picture)), 1, 8);
    }
  }
}

// Rays turn behind all that grows, leaves and counts up, over cards that rest.
TEST(PaintingTest, TheEndOfARoundLooksLikeItsFullRepaint) {
  ScreenGame game;
  game.ReachLevel(40);
  game.Choose("castle_dream");
  auto& config = *game->m_gameLogicConfig;
  config.SetRoundData(2, 8);
  config.bingoRates = {0, 0.4f, 0.3f, 0.3f};
  game.Open("Game");
  for (int i = 0; i < 1200 && !game.Find("Celebration/Scenery/Veil"); ++i) game.Pass(0.1f);
  ASSERT_TRUE(game.Find("Celebration/Scenery/Veil"));
  engine::Display display({.width = 640, .height = 360});
  for (int picture = 0; game.Scene() == "Game" && picture < 80; ++picture) {
    game.Pass(0.1f);
    // What moves as one picture has softer edges until it rests.
    ExpectFullRepaint(display, "picture " + std::to_string(picture), 8, 30);
  }
}
