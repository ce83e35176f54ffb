#include "engine/base/Guid.h"

#include <cstdint>
#include <fmt/format.h>
#include <random>

namespace engine {

std::string NewGuid() {
  std::random_device device;  // the system's own source: guessing one identity from another must not be possible
  auto draw = [&] { return std::uint32_t(device()); };
  std::uint32_t first = draw(), second = draw(), third = draw(), fourth = draw();
  second = (second & 0xFFFF0FFF) | 0x4000;    // version 4: random
  third = (third & 0x3FFFFFFF) | 0x80000000;  // the variant that all use
  return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", first, second >> 16, second & 0xFFFF, third >> 16,
                     third & 0xFFFF, fourth);
}

}  // namespace engine
