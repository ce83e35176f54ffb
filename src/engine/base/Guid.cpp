/*
 * Takes 128 random bits from the system, fixes the six that mark version and variant, and prints
 * them as hexadecimal groups of 8, 4, 4, 4 and 12 digits.
 */
#include "engine/base/Guid.h"

#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>
#include <sys/random.h>

namespace engine {

std::string NewGuid() {
  std::uint32_t part[4];
  if (getentropy(part, sizeof part) != 0) throw std::runtime_error("the system gives no random numbers");
  part[1] = (part[1] & 0xFFFF0FFF) | 0x4000;      // version 4: random
  part[2] = (part[2] & 0x3FFFFFFF) | 0x80000000;  // the variant that all use
  return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:04x}{:08x}", part[0], part[1] >> 16, part[1] & 0xFFFF,
                     part[2] >> 16, part[2] & 0xFFFF, part[3]);
}

}  // namespace engine
