/*
 * Checks how number ranges with a factor each are ordered, looked up and stretched until they hold
 * every int, and how a reward group is multiplied by such ranges. Text writes a set's ordered
 * entries in one line, so that a test compares bounds, factors and order at once; Coins reads the
 * smallest quantity of a prize's first reward. In both halves -1 stands for a value that no range
 * holds.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <limits>

#include "refdata/rewards/RewardScaleSet.h"

namespace {

constexpr int kLowest = std::numeric_limits<int>::min(), kHighest = std::numeric_limits<int>::max();

std::string Text(const ScaleSet& set) {
  std::string text;
  for (auto& entry : set.GetOrderedEntries())
    text += fmt::format("[{}, {}] {} ", entry.m_lowerBound, entry.m_upperBound, entry.m_scalar);
  return text;
}

TEST(ScaleSet, KeepsItsRangesInOrder) {
  // Ranges that begin alike are ordered by their end, so [10, 12] comes before [10, 20] though it
  // was given last.
  ScaleSet set{{10, 20, 1}, {1, 5, 2}, {30, 40, 3}, {10, 12, 4}};
  EXPECT_EQ(Text(set), "[1, 5] 2 [10, 12] 4 [10, 20] 1 [30, 40] 3 ");
  EXPECT_EQ(set.GetHighestBounds(), 40);
  // The answer doesn't go below 0: the only range ends at -5, and 0 comes back.
  EXPECT_EQ(ScaleSet({{-10, -5, 1}}).GetHighestBounds(), 0);
}

TEST(ScaleSet, FindsByValueAndByFactor) {
  ScaleSet set{{1, 10, 1}, {5, 20, 2}, {30, 40, 2}};
  // 7 and 10 lie in [1, 10] and in [5, 20] and get the factor of the first; 0 and 21 lie in none
  // and get the default of -1.
  for (auto [value, scalar] : {std::pair{0, -1.f}, {1, 1.f}, {7, 1.f}, {10, 1.f}, {11, 2.f}, {21, -1.f}, {40, 2.f}})
    EXPECT_EQ(set.GetScalarForBoundsValue(value, -1), scalar) << value;
  EXPECT_EQ(set.GetEntryForScalarValue(2)->m_lowerBound, 5);
  EXPECT_EQ(set.GetEntryForScalarValue(3), nullptr);
}

TEST(ScaleSet, ASafeCopyHoldsEveryValue) {
  // The first range is stretched down to the lowest int and the last one up to the highest, and
  // the gap from 6 to 9 goes to the range before it.
  const auto all = fmt::format("[{}, 9] 1 [10, {}] 2 ", kLowest, kHighest);
  EXPECT_EQ(Text(ScaleSet{{1, 5, 1}, {10, 20, 2}}.CreateOrderedSafeSet()), all);
  // Where two ranges overlap, here from 10 to 15, the earlier one is cut to end at 9, so the
  // result is the same.
  EXPECT_EQ(Text(ScaleSet{{1, 15, 1}, {10, 20, 2}}.CreateOrderedSafeSet()), all);
  EXPECT_EQ(Text(ScaleSet().CreateOrderedSafeSet()), "");
  // Two ranges that begin with the lowest number: nothing lies below the second.
  EXPECT_EQ(ScaleSet({{kLowest, 0, 1}, {kLowest, 5, 2}}).CreateOrderedSafeSet().GetScalarForBoundsValue(0, -1), 1);
}

// A plain RewardGroup converts to the optional, so this serves prizes that may be missing and
// those that can't.
int Coins(const std::optional<RewardGroup>& prize) { return prize ? prize->Rewards.at(0).QuantityMin : -1; }

TEST(RewardScaleSet, PaysByBracket) {
  RewardGroup coins;
  coins.AddReward({.ItemName = "coins", .QuantityMin = 100, .QuantityMax = 100, .IsScalable = true});
  // Rank 1 pays 100 * 5 * 1.5 = 750, ranks 2 to 10 pay 100 * 2 * 1.5 = 300, and 11 is beyond the
  // last bracket.
  RewardScaleSet prizes(coins, {{1, 1, 5}, {2, 10, 2}}, 1.5f);
  for (auto [rank, paid] : {std::pair{1, 750}, {2, 300}, {10, 300}, {11, -1}})
    EXPECT_EQ(Coins(prizes.GetForBoundsValue(rank)), paid) << rank;

  prizes.ScaleAllEntries(2);
  RewardGroup other;
  other.AddReward("gems", 7);
  // An override has to name a bracket's own bounds. From 2 to 9 it changes nothing, and rank 2
  // still pays the doubled 300; from 2 to 10 the other group takes the place of the coins.
  prizes.AddRewardGroupOverride({2, 9, other});
  EXPECT_EQ(Coins(prizes.GetForBoundsValue(2)), 600);
  EXPECT_EQ(prizes.GetOverride({2, 10, 2}), nullptr);
  prizes.AddRewardGroupOverride({2, 10, other});
  EXPECT_EQ(Coins(prizes.GetForBoundsValue(2)), 7);
  EXPECT_EQ(Coins(*prizes.GetOverride({2, 10, 2})), 7);
  EXPECT_EQ(Coins(prizes.GetRewardScaleSetEntry({3, 4, 1}).m_rewardGroup), 300);  // of a bracket that it doesn't have

  auto brackets = prizes.GetEntriesSortedHighToLow();
  ASSERT_EQ(brackets.size(), 2u);
  EXPECT_EQ(brackets[0].m_lowerRank, 2);
  EXPECT_EQ(Coins(brackets[1].m_rewardGroup), 1500);

  RewardScaleSet nothing({}, {{1, 1, 5}});
  EXPECT_EQ(Coins(nothing.GetForBoundsValue(1)), -1);
  EXPECT_TRUE(nothing.GetEntriesSortedLowToHigh().empty());
}

}  // namespace
