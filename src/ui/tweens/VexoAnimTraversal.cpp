/*
 * Turns a list of points and a progress into one value, along straight segments or cubic Bezier
 * curves. The public functions share the templates GoLinear and GoBezier, which are both built on
 * Mix. The spline picks a group of four points and hands it to the same curve. No state is kept
 * between calls.
 */
#include "ui/tweens/VexoAnimTraversal.h"

#include "engine/base/Log.h"

using engine::Vec3;

namespace {

template <class T>
T Mix(T from, T to, float share) {
  // Rounding can make the sum miss its end: from 100000000 to 1 at share 1 it would give 0 in
  // floats.
  return share == 1 ? to : from + (to - from) * share;  // ends exactly where it should
}

template <class T>
T GoLinear(std::span<const T> points, float progress) {
  if (points.empty()) return {};
  if (points.size() == 1) return points[0];
  if (points.size() == 2) return Mix(points[0], points[1], progress);
  // Each segment gets the same share of the progress, whatever its length. With 5 points and
  // progress 0.6, along is 2.4, so the value lies 0.4 of the way from points[2] to points[3].
  float segments = float(points.size() - 1), along = progress * segments;
  // Only the segment is clamped, not along, so an overshoot continues the outer segment: with 5
  // points, progress 1.1 gives segment 3 and share 1.4. At progress 1 the clamp keeps the index of
  // the second point in range.
  float segment = std::clamp(std::floor(along), 0.f, segments - 1);
  return Mix(points[std::size_t(segment)], points[std::size_t(segment) + 1], along - segment);
}

template <class T>
T GoBezier(std::span<const T> points, float progress) {
  if (points.size() < 4) {
    engine::LogWarning("Trying to Bezier with less than 4 points, returning 0");
    return {};
  }
  if (points.size() > 4) engine::LogWarning("Trying to Bezier with more than 4 points, ignoring trailing points");
  // De Casteljau's scheme mixes neighbours until one value is left. For 0, 0, 1, 1 at 0.5, a, b
  // and c are 0, 0.5 and 1, the next two are 0.25 and 0.75, and the result is 0.5.
  T a = Mix(points[0], points[1], progress), b = Mix(points[1], points[2], progress);
  T c = Mix(points[2], points[3], progress);
  return Mix(Mix(a, b, progress), Mix(b, c, progress), progress);
}

}  // namespace

float VexoAnimTraversal::LinearFloat(std::span<const float> values, float progress) {
  return GoLinear(values, progress);
}
Vec3 VexoAnimTraversal::LinearVector(std::span<const Vec3> points, float progress) {
  return GoLinear(points, progress);
}
float VexoAnimTraversal::BezierFloat(std::span<const float> values, float progress) {
  return GoBezier(values, progress);
}

Vec3 VexoAnimTraversal::BezierVector(std::span<const Vec3> points, float progress) {
  if (points.size() < 3) {
    engine::LogWarning("Trying to Bezier with less than 3 points, returning 0");
    return {};
  }
  if (points.size() > 3) return GoBezier(points, progress);
  // Doubling the middle point makes four; at 0.5 it weighs six eighths and each end one eighth.
  const Vec3 arc[] = {points[0], points[1], points[1], points[2]};
  return GoBezier(std::span<const Vec3>(arc), progress);
}

Vec3 VexoAnimTraversal::BezierSplineVector(std::span<const Vec3> points, float progress) {
  if (points.size() < 4) {
    engine::LogWarning("Trying to Bezier with less than 4 points, returning 0");
    return {};
  }
  if (points.size() % 4) {
    engine::LogWarning("Trying to Bezier Spline with set of points not divisible by 4. discarding trailing points");
  }
  // The integer division drops an incomplete last group. 10 points make 2 groups, and progress
  // 0.75 gives along 1.5: halfway through the second group, which starts at points[4].
  float groups = float(points.size() / 4), along = progress * groups;
  float group = std::clamp(std::floor(along), 0.f, groups - 1);
  return GoBezier(points.subspan(std::size_t(group) * 4, 4), along - group);
}
