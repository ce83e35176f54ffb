#include "bingo/rules/BallOrder.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

namespace {

constexpr int kFree = 0, kKept = -1;  // kept for a number without a bingo

// What a count of 1 weighs more than a count of 0; none when the shift is switched off.
std::optional<double> ShiftBase(double weight) {
  const double size = std::abs(weight);
  if (!(size > 0.001 && size <= 1)) return {};
  const double base = std::tan((size + 1) * std::numbers::pi / 4);
  return weight < 0 ? 1 / base : base;
}

// Numbers to be drawn, those with higher counts more likely or less, as the base has it.
class WeightedNumbers {
 public:
  WeightedNumbers(const std::vector<int>& numbers, const NumberUse::Table& counts, double base) {
    for (int number : numbers) m_numbers.push_back({number, std::pow(base, counts[number])});
  }
  bool IsEmpty() const { return m_numbers.empty(); }
  int Draw(engine::Random& random) {
    double total = 0, sum = 0;
    for (auto& [number, weight] : m_numbers) total += weight;
    const double target = total * random.Float(0, 1);
    auto pick =
        std::find_if(m_numbers.begin(), m_numbers.end() - 1, [&](auto& n) { return target <= (sum += n.second); });
    int number = pick->first;
    m_numbers.erase(pick);
    return number;
  }

 private:
  std::vector<std::pair<int, double>> m_numbers;
};

// The first place at or after `from` that a number may take. As long as the planned order was one that fits, there
// always is one, in whatever order the numbers come; otherwise it is the first of all.
template <class MayTake>
int& PlaceFrom(std::vector<int>& order, int from, MayTake mayTake) {
  auto place = std::find_if(order.begin() + std::min(from, int(order.size())), order.end(), mayTake);
  return place != order.end() ? *place : *std::find_if(order.begin(), order.end(), mayTake);
}

}  // namespace

std::vector<int> OrderBalls(std::vector<int> planned, const NumberUse& use, const GameLogicConfig& config,
                            engine::Random& random) {
  const auto bingoShift = ShiftBase(config.m_RNGBingoShiftWeight), daubShift = ShiftBase(config.m_RNGDaubShiftWeight);
  const bool hasBingos = std::any_of(planned.begin(), planned.end(), [&](int n) { return use.bingoDaubs[n] > 0; });
  if (!(bingoShift && hasBingos) && !daubShift) return planned;

  std::vector<int> order(planned.size(), kFree), rest = planned;
  if (bingoShift && hasBingos) {
    for (WeightedNumbers numbers(planned, use.bingoDaubs, *bingoShift); !numbers.IsEmpty();) {
      const int number = numbers.Draw(random);
      int& place = PlaceFrom(order, use.earliest[number], [](int taken) { return taken == kFree; });
      place = use.bingoDaubs[number] > 0 ? number : kKept;
      if (place == number) std::erase(rest, number);
    }
  }
  if (daubShift) {
    for (WeightedNumbers numbers(rest, use.daubs, *daubShift); !numbers.IsEmpty();) {
      const int number = numbers.Draw(random);
      PlaceFrom(order, use.earliest[number], [](int taken) { return taken <= kFree; }) = number;
    }
  } else {
    engine::Shuffle(rest, random);
    for (int place = 0; place < int(order.size()); ++place) {
      if (order[place] > kFree) continue;
      auto fitting = std::find_if(rest.begin(), rest.end() - 1, [&](int n) { return use.earliest[n] <= place; });
      order[place] = *fitting;
      rest.erase(fitting);
    }
  }
  return order;
}
