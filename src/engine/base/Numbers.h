// From real numbers to whole ones, in one place: what lies out of reach becomes the nearest number that fits, and what
// is no number becomes 0.
#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

namespace engine {

// Towards zero.
inline int TruncateToInt(double value) {
  if (std::isnan(value)) return 0;
  if (value >= double(std::numeric_limits<int>::max())) return std::numeric_limits<int>::max();
  if (value <= double(std::numeric_limits<int>::min())) return std::numeric_limits<int>::min();
  return int(value);
}

// To the nearest, halves to the even neighbour: 1.5 and 2.5 both become 2.
inline int RoundToInt(double value) { return TruncateToInt(std::nearbyint(value)); }

}  // namespace engine
