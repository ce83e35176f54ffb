// Curves and ways along points.
#include <gmock/gmock.h>

#include "kit/CapturedLog.h"
#include "ui/tweens/VexoAnimEase.h"
#include "ui/tweens/VexoAnimTraversal.h"

using engine::Vec3;

// The arguments are elapsed time, start, change and duration, here 100, 10 and 4 for the last
// three. EaseInQuad at half the time has made 0.5 * 0.5 = 0.25 of the change, so 102.5 is
// expected.
TEST(VexoAnimEaseTest, CurvesBeginAndEndWhereTheyShouldAndMeetKnownPoints) {
  struct Case {
    VexoAnimEaseType type;
    float x, share;  // what is reached of the change at that share of the time
  };
  using enum VexoAnimEaseType;
  // The In and Out forms mirror each other, so their shares at half time add up to 1, as 0.234375
  // and 0.765625 do for the bounce. Elastic and Back leave the range from 0 to 1 on purpose:
  // -0.015625 means 99.84, below the start.
  const Case cases[] = {{Linear, 0.25f, 0.25f},
                        {EaseInQuad, 0.5f, 0.25f},
                        {EaseOutQuad, 0.5f, 0.75f},
                        {EaseInOutQuad, 0.25f, 0.125f},
                        {BounceOut, 0.5f, 0.765625f},
                        {BounceIn, 0.5f, 0.234375f},
                        {EaseInExp, 0.9f, 0.5f},
                        {EaseOutExp, 0.1f, 0.5f},
                        {EaseInOutExp, 0.5f, 0.5f},
                        {EaseInCubic, 0.5f, 0.125f},
                        {EaseOutCubic, 0.5f, 0.875f},
                        {EaseInOutCubic, 0.75f, 0.9375f},
                        {EaseInElastic, 0.5f, -0.015625f},
                        {EaseOutElastic, 0.5f, 1.015625f},
                        {EaseInOutElastic, 0.5f, 0.5f},
                        {EaseInSin, 0.5f, 0.292893f},
                        {EaseOutSin, 0.5f, 0.707107f},
                        {EaseInOutSin, 0.25f, 0.146447f},
                        {EaseInBack, 0.5f, -0.087698f},
                        {EaseOutBack, 0.5f, 1.087698f},
                        {EaseInOutBack, 0.5f, 0.5f}};
  for (auto& [type, x, share] : cases) {
    auto at = [&](float time) { return VexoAnimEase::EaseForType(time * 4, 100, 10, 4, type); };
    auto name = engine::EnumName(type);
    // The tolerance is tight enough to catch an exponential curve that only comes near its start:
    // 2^-10 of the change would give 100.0098 at time 0.
    EXPECT_NEAR(at(0), 100, 1e-4) << name;
    EXPECT_NEAR(at(1), 110, 1e-4) << name;
    EXPECT_NEAR(at(x), 100 + 10 * share, 1e-3) << name;
  }
  // Punch returns the offset from the start instead of the value itself, hence 0 at both ends
  // although the start is 100. Soon after the beginning it has passed half of the change.
  for (float time : {0.f, 4.f}) EXPECT_EQ(VexoAnimEase::Punch(time, 100, 10, 4), 0);
  EXPECT_GT(VexoAnimEase::Punch(0.3f, 100, 10, 4), 5);
}

TEST(VexoAnimTraversalTest, LinesPassTheirPointsAndGoOnBeyondTheirEnds) {
  using Way = VexoAnimTraversal;
  const Vec3 two[] = {{0, 0}, {10, 20}};
  const Vec3 three[] = {{0, 0}, {10, 0}, {10, 30}};
  struct Case {
    std::span<const Vec3> points;
    float progress;
    Vec3 reached;
  };
  // Each stretch between two points gets the same share of the progress, however long it is: with
  // three points, 0.5 is the middle point. Outside 0 to 1 the first or last stretch is prolonged,
  // so 1.25 is one and a half times the second stretch, y = 45. No points give the zero vector,
  // and a single point is the answer at any progress.
  for (auto& [points, progress, reached] : std::initializer_list<Case>{{{}, 0.5f, {}},
                                                                       {{two, 1}, 5, {0, 0}},
                                                                       {two, 0.5f, {5, 10}},
                                                                       {two, 1.5f, {15, 30}},
                                                                       {three, 0.25f, {5, 0}},
                                                                       {three, 0.5f, {10, 0}},
                                                                       {three, 1, {10, 30}},
                                                                       {three, -0.25f, {-5, 0}},
                                                                       {three, 1.25f, {10, 45}}}) {
    EXPECT_EQ(Way::LinearVector(points, progress), reached) << points.size() << " points at " << progress;
  }
}

TEST(VexoAnimTraversalTest, CurvesAreDrawnTowardsTheirInnerPoints) {
  using Way = VexoAnimTraversal;
  CapturedLog log;
  const Vec3 arc[] = {{0, 0}, {0, 8}, {8, 8}};
  // With three points the inner one counts twice, as both handles of a cubic curve: at 0.5 that is
  // 1/8 of the first, 6/8 of the second and 1/8 of the third, so (1, 7). A quadratic curve would
  // pass through (2, 6).
  EXPECT_EQ(Way::BezierVector(arc, 0.5f), (Vec3{1, 7}));
  EXPECT_EQ(Way::BezierVector(arc, 1), (Vec3{8, 8}));
  // Every four points make one curve, and the curves needn't touch: the first ends at (3, 0), the
  // second starts at (9, 9). The ninth point belongs to no curve.
  const Vec3 spline[] = {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {9, 9}, {9, 8}, {9, 7}, {9, 6}, {5, 5}};
  EXPECT_EQ(Way::BezierSplineVector(std::span(spline, 8), 0.5f), (Vec3{9, 9})) << "where the second curve begins";
  EXPECT_EQ(Way::BezierSplineVector(std::span(spline, 8), 1), (Vec3{9, 6}));
  // Whole groups of four cause no warning. Emptying the log here leaves only the two warnings
  // below for the last check.
  EXPECT_THAT(log.Take(), testing::IsEmpty());
  // The odd point is dropped, so the end is still that of the second curve and not (5, 5).
  EXPECT_EQ(Way::BezierSplineVector(spline, 1), (Vec3{9, 6}));
  EXPECT_EQ(Way::BezierVector(std::span(arc, 2), 1), Vec3());
  EXPECT_THAT(log.Take(),
              testing::ElementsAre(
                  "warning: Trying to Bezier Spline with set of points not divisible by 4. discarding trailing points",
                  "warning: Trying to Bezier with less than 3 points, returning 0"));
}
