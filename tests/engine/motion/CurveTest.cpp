/*
 * Reads curves and gradients from JSON and checks their values at chosen places, also before the
 * first key and after the last, and that incomplete or mistyped texts are refused.
 */
#include <gtest/gtest.h>

#include "engine/motion/Curve.h"

using namespace engine;

template <class T>
T Read(const char* json) {
  return FromJson<T>(json, JsonIn::Strict);
}

TEST(CurveTest, GoesFromValueToValueInItsWay) {
  // With no word between two values the way is smooth: 3t² - 2t³ gives 0.15625 at 0.25. "in" fits
  // t², 0.25 at 0.5, and "out" is its mirror image, 0.75.
  struct Case {
    const char* text;
    float at, value;
  } cases[] = {
      {"3", 0.7f, 3},
      {"\"1 linear 3@1\"", 0.25f, 1.5f},
      {"\"1 linear 3@1\"", -1, 1},
      {"\"1 linear 3@1\"", 2, 3},
      {"\"0 linear 1@0.2 linear 0@1\"", 0.6f, 0.5f},
      {"\"0 1@1\"", 0.25f, 0.15625f},
      {"\"0 in 1@1\"", 0.5f, 0.25f},
      {"\"0 out 1@1\"", 0.5f, 0.75f},
      {"\"0 hold 1@1\"", 0.99f, 0},
      {"\"0 hold 1@1\"", 1, 1},
      {"\"5@0.5 linear 6@1\"", 0, 5},
  };
  for (auto& [text, at, value] : cases)
    EXPECT_NEAR(Read<AnimationCurve>(text).At(at), value, 1e-5) << text << " at " << at;

  auto back = Read<AnimationCurve>("\"0 back 1@1\""), pull = Read<AnimationCurve>("\"0 pull 1@1\"");
  EXPECT_GT(back.At(0.7f), 1.05f);
  EXPECT_LT(pull.At(0.3f), -0.05f);
  EXPECT_EQ(AnimationCurve().At(0.5f), 0);
}

TEST(CurveTest, GradientsGoFromColourToColour) {
  auto gradient = Read<ColorGradient>("\"#FF0000 linear #0000FF00@1\"");
  // Alpha is mixed like the other channels.
  EXPECT_EQ(gradient.At(0.5f), (Color{0.5f, 0, 0.5f, 0.5f}));
  EXPECT_THROW(Read<ColorGradient>("\"#FF0000 12@1\""), JsonError);
  EXPECT_THROW(Read<AnimationCurve>("\"0 1\""), JsonError);
}
