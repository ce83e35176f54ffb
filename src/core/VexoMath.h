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
  // Sums stop at the largest number.
  static int Sum(std::int64_t a, std::int64_t b) { return ToInt(a + b); }
  // Adds to totals by item, or whatever else they are counted by.
  template <class Totals, class Key>
  static void AddTo(Totals& totals, const Key& key, int count) {
    int& total = totals[key];
    total = Sum(total, count);
  }
  static bool AlmostEqual(float a, float b) { return std::fabs(a - b) < 0.001f; }
};
