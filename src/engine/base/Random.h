// The one source of random draws. A test seeds it, or puts a list of draws in its place.
#pragma once
#include <cstdint>
#include <deque>
#include <initializer_list>
#include <random>

namespace engine {

class Random {
 public:
  virtual ~Random() = default;
  virtual int Int(int from, int below) = 0;       // from <= draw < below; `from` when the range is empty
  virtual float Float(float from, float to) = 0;  // from <= draw <= to
  virtual double Unit() = 0;                      // 0 <= draw < 1
};

class SeededRandom : public Random {
 public:
  explicit SeededRandom(std::uint64_t seed);
  int Int(int from, int below) override;
  float Float(float from, float to) override;
  double Unit() override;

 private:
  std::uint64_t Next();
  std::uint64_t m_state[4];
};

// Hands out the given draws as they stand, one after the other, and raises an error when a draw does not fit or none is
// left: then the tested code draws otherwise than the test believes.
class ScriptedRandom : public Random {
 public:
  explicit ScriptedRandom(std::initializer_list<double> draws) : m_draws(draws) {}
  int Int(int from, int below) override;
  float Float(float from, float to) override;
  double Unit() override;
  std::size_t Left() const { return m_draws.size(); }

 private:
  double Take(double from, double to);
  std::deque<double> m_draws;
};

// What the running game draws from.
Random& TheRandom();
// Puts another source in its place, none for the usual one.
void SetTheRandom(Random* random);

template <class List>
void Shuffle(List& list, Random& random) {
  for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[random.Int(0, i + 1)]);
}

}  // namespace engine
