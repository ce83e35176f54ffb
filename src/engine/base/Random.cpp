/*
 * Draws numbers from a seeded generator or from a prepared list, behind one interface. The seeded
 * draws share one 64-bit step and use its high bits; the scripted ones share one check of supply
 * and range. The global pointer is borrowed, so the object set there must live as long as it may
 * be drawn from.
 */
#include "engine/base/Random.h"

#include <bit>
#include <fmt/format.h>
#include <stdexcept>

namespace engine {
namespace {
Random* g_random = nullptr;
}

SeededRandom::SeededRandom(std::uint64_t seed) {
  for (auto& part : m_state) {  // splitmix64, so that near seeds give far states
    std::uint64_t z = seed += 0x9E3779B97F4A7C15;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
    part = z ^ (z >> 31);
  }
}

std::uint64_t SeededRandom::Next() {  // xoshiro256**
  std::uint64_t result = std::rotl(m_state[1] * 5, 7) * 9, t = m_state[1] << 17;
  m_state[2] ^= m_state[0];
  m_state[3] ^= m_state[1];
  m_state[1] ^= m_state[2];
  m_state[0] ^= m_state[3];
  m_state[2] ^= t;
  m_state[3] = std::rotl(m_state[3], 45);
  return result;
}

int SeededRandom::Int(int from, int below) {
  if (below <= from) return from;
  auto range = std::uint64_t(std::int64_t(below) - from);
  // Takes the high half of a product: for 5 to below 8 the range is 3, and a draw of 0x80000000
  // gives 0x180000000, shifted to 1, so 6.
  return int(from + std::int64_t((Next() >> 32) * range >> 32));
}

float SeededRandom::Float(float from, float to) {
  // 24 bits fit a float exactly, and dividing by the largest of them lets `to` itself come up.
  return from + (to - from) * (float(Next() >> 40) / float((1 << 24) - 1));
}

// The largest draw is 1 - 2^-53, so 1 is never reached.
double SeededRandom::Unit() { return double(Next() >> 11) * 0x1p-53; }

double ScriptedRandom::Take(double from, double to) {
  if (m_draws.empty()) throw std::logic_error(fmt::format("no draw is left for {} to {}", from, to));
  double draw = m_draws.front();
  m_draws.pop_front();
  if (draw < from || draw > to)
    throw std::logic_error(fmt::format("the draw {} does not fit {} to {}", draw, from, to));
  return draw;
}

// Take accepts both ends, hence below - 1: Int(2, 5) accepts 2 to 4, and an empty range only
// `from`.
int ScriptedRandom::Int(int from, int below) { return int(Take(from, std::max(from, below - 1))); }
float ScriptedRandom::Float(float from, float to) { return float(Take(from, to)); }
double ScriptedRandom::Unit() { return Take(0, 1); }

// From 32 bits, which is what the device gives at once, a few draws tell all that are to come.
static std::uint64_t DrawSeed() {
  std::random_device device;
  return std::uint64_t(device()) << 32 | device();
}

Random& TheRandom() {
  static SeededRandom usual(DrawSeed());
  return g_random ? *g_random : usual;
}

void SetTheRandom(Random* random) { g_random = random; }

}  // namespace engine
