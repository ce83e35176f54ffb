// Numbers that don't run over.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/base/Numbers.h"

class VexoMath {
 public:
  static int ToInt(double val) { return engine::TruncateToInt(val); }
  static int ToInt(std::int64_t val) { return int(std::clamp<std::int64_t>(val, INT32_MIN, INT32_MAX)); }
  static bool AlmostEqual(float a, float b) { return std::fabs(a - b) < 0.001f; }
};
