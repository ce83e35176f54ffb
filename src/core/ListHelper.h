// Chance and order in lists. All draws come from the game's one source.
#pragma once
#include <algorithm>
#include <numeric>
#include <vector>

#include "engine/base/Random.h"

class ListHelper {
 public:
  template <class List>
  static void Shuffle(List& list) {
    engine::Shuffle(list, engine::TheRandom());
  }

  // Any item with the same chance; none of an empty list.
  template <class List>
  static auto TrySelectRandom(List& list) -> decltype(&list[0]) {
    return list.empty() ? nullptr : &list[std::size_t(engine::TheRandom().Int(0, int(list.size())))];
  }

  // An item by its weight; none when the list is empty or all weights add up to 0.
  template <class List, class GetWeight>
  static auto TrySelectRandomWeighted(List& list, const GetWeight& getWeight) -> decltype(&list[0]) {
    float sum = 0;
    for (auto& item : list) sum += getWeight(item);
    if (sum == 0) return nullptr;
    float rest = engine::TheRandom().Float(0, sum);
    for (auto& item : list)
      if ((rest -= getWeight(item)) < 0) return &item;
    return &list.back();  // the draw was the sum itself, or rounding left a rest
  }

  static std::vector<int> Range(int start, int end) {  // without the end
    std::vector<int> range(std::size_t(std::max(0, end - start)));
    std::iota(range.begin(), range.end(), start);
    return range;
  }
  static std::vector<int> RandomRange(int start, int end) {
    auto range = Range(start, end);
    Shuffle(range);
    return range;
  }
};
