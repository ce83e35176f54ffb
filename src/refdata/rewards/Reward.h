#pragma once
#include <string>

#include "engine/base/Random.h"
#include "engine/base/Record.h"

// One possible reward: an item and how many of it.
struct Reward {
  std::string ItemName;
  int QuantityMin = 1;  // both ends of a range are included
  int QuantityMax = 1;
  int NumRewardsMin = 1;
  int NumRewardsMax = 1;
  float Weight = 1;  // the chance in a Random group, the rank in a Sequential one
  bool IsScalable = false;
  JSON_RECORD(Reward, ItemName, QuantityMin, QuantityMax, NumRewardsMin, NumRewardsMax, Weight, IsScalable)

  // Every call draws anew: who shows a quantity and then grants it keeps the number.
  int GetQuantity(engine::Random& random = engine::TheRandom()) const;
  int GetNumRewards(engine::Random& random = engine::TheRandom()) const;
  void SetQuantity(int quantity) { QuantityMin = QuantityMax = quantity; }
  void SetQuantity(float quantity);  // rounded down, and at least 1
  void SetNumRewards(int count) { NumRewardsMin = NumRewardsMax = count; }
};

// Where a part of a granted reward comes from.
enum class RewardSource { Generic, Bonus, Duplicate, LevelUp };
JSON_ENUM(RewardSource, Generic, Bonus, Duplicate, LevelUp)
