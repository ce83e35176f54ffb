// Ways along points. Progress runs from 0 at the first to 1 at the last; what overshoots goes on along the line.
#pragma once
#include <span>

#include "engine/scene/Geometry.h"

enum class VexoAnimTraversalType : int { Linear, Bezier };
JSON_ENUM(VexoAnimTraversalType, Linear, Bezier)

class VexoAnimTraversal {
 public:
  using Function = engine::Vec3 (*)(std::span<const engine::Vec3> points, float progress);

  static float LinearFloat(std::span<const float> values, float progress);
  static engine::Vec3 LinearVector(std::span<const engine::Vec3> points, float progress);
  // Four points; of more, the first four.
  static float BezierFloat(std::span<const float> values, float progress);
  static engine::Vec3 BezierVector(std::span<const engine::Vec3> points, float progress);  // three make a plain arc
  // One curve for every four points; they meet where the caller repeats a point.
  static engine::Vec3 BezierSplineVector(std::span<const engine::Vec3> points, float progress);
};
