/*
 * Tests how a RewardGroup picks rewards by its grant method, how scaled copies of it are made, and
 * how a Reward draws its quantity. Two helpers keep the cases short: one builds a group from
 * weights alone, the other joins the names of what was granted. Draws use seeded generators, so
 * their counts repeat from run to run.
 */
#include <gtest/gtest.h>
#include <map>

#include "refdata/rewards/RewardGroup.h"

namespace {

RewardGroup Weighted(GrantMethod method, std::initializer_list<float> weights) {
  RewardGroup group(method);
  // The size is read before the reward is added, so each item is named after its position, from
  // "0" on.
  for (float weight : weights) group.AddReward({.ItemName = std::to_string(group.Rewards.size()), .Weight = weight});
  return group;
}

// Names are one digit long in these tests, so the joined text shows both which rewards came and in
// what order. Without a condition nothing is held back.
std::string Granted(const RewardGroup& group, const RewardGroup::CanAward& canAward = {}) {
  std::string items;
  for (auto& reward : group.GetRewards(canAward)) items += reward.ItemName;
  return items;
}

TEST(RewardGroup, GrantsByItsMethod) {
  EXPECT_EQ(Granted(Weighted(GrantMethod::All, {5, 0, 2})), "012");
  // A sequence goes by ascending weight, and of the two that weigh 2 the earlier wins. Under All,
  // weights don't matter and even 0 is granted.
  EXPECT_EQ(Granted(Weighted(GrantMethod::Sequential, {5, 2, 2, 9})), "1");
  EXPECT_EQ(Granted(Weighted(GrantMethod::Random, {1})), "0");
  for (auto method : {GrantMethod::All, GrantMethod::Random, GrantMethod::Sequential})
    EXPECT_EQ(Granted(RewardGroup(method)), "");
}

TEST(RewardGroup, DrawsByWeightAndNeverWhatWeighsNothing) {
  // Weightless rewards stand first, between and last, where a draw could slip onto them by a
  // boundary error. The others share 1 to 3, so "1" should come in about a quarter of 4000 draws.
  auto group = Weighted(GrantMethod::Random, {0, 1, 0, 3, 0});
  engine::SeededRandom random(7);
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) ++drawn[group.GetRewards({}, random).at(0).ItemName];
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn["1"], 1000, 100);
}

TEST(RewardGroup, ASequenceSkipsWhatMayNotBeAwardedAndEndsWithItsLast) {
  // By weight the order is "1", "2", "0", "3". With "1" barred the next is "2"; with all barred
  // the last one, "3", is granted anyway.
  auto group = Weighted(GrantMethod::Sequential, {5, 2, 3, 9});
  EXPECT_EQ(Granted(group, [](auto& item) { return item != "1"; }), "2");
  EXPECT_EQ(Granted(group, [](auto&) { return false; }), "3");
  // With false as the first argument there is no such fallback, and the result is empty.
  EXPECT_FALSE(group.GetSequentialReward(false, [](auto&) { return false; }));
}

TEST(RewardGroup, ScalesOnlyWhatIsScalableAndRoundsHalvesToEven) {
  struct Case {
    int min, max;
    float scalar;
    int scaledMin, scaledMax;
  };
  // Halves go to the even neighbour: 1.5 and 2.5 both become 2, 11.5 becomes 12, and -2.5 becomes
  // -2. Two billion times 10 doesn't fit an int and stops at its largest value.
  for (auto [min, max, scalar, scaledMin, scaledMax] :
       {Case{3, 5, 0.5f, 2, 2}, Case{10, 10, 1.15f, 12, 12}, Case{-5, 7, 0.5f, -2, 4}, Case{3, 9, 0, 0, 0},
        Case{1, 2'000'000'000, 10, 10, 2'147'483'647}}) {
    RewardGroup group;
    group.AddReward({.ItemName = "coins", .QuantityMin = min, .QuantityMax = max, .IsScalable = true});
    group.AddReward("gems", 4);
    // Factors multiply along a chain of clones, and each clone adds its own suffix to the name.
    auto scaled = group.CreateScaledClone(2).CreateScaledClone(0.5f * scalar);
    EXPECT_EQ(scaled.GroupName, "none_scaled_scaled");
    EXPECT_FLOAT_EQ(scaled.scaleFactor, scalar);
    // Quantities are checked on a clone made in one step, since a chain rounds at each of its
    // steps.
    scaled = group.CreateScaledClone(scalar);
    EXPECT_EQ(scaled.Rewards[0].QuantityMin, scaledMin);
    EXPECT_EQ(scaled.Rewards[0].QuantityMax, scaledMax);
    EXPECT_EQ(scaled.Rewards[1].QuantityMax, 4);
    // The clone has rewards of its own; the group it came from must not change.
    EXPECT_EQ(group.Rewards[0].QuantityMax, max);
  }
}

TEST(Reward, DrawsItsQuantityFromBothEndsOfTheRange) {
  Reward reward{.QuantityMin = 2, .QuantityMax = 4};
  engine::SeededRandom random(1);
  std::map<int, int> drawn;
  for (int i = 0; i < 300; ++i) ++drawn[reward.GetQuantity(random)];
  EXPECT_EQ(drawn.size(), 3u);
  EXPECT_TRUE(drawn.contains(2) && drawn.contains(4));

  // Fractions are cut off, 2.7 to 2, but what would end below 1 is raised to 1, even -3. An exact
  // 0 is the exception and stays 0.
  for (auto [set, quantity] : {std::pair{0.4f, 1}, {-3.0f, 1}, {2.7f, 2}}) {
    reward.SetQuantity(set);
    EXPECT_EQ(reward.GetQuantity(random), quantity);
  }
  reward.SetQuantity(0);
  EXPECT_EQ(reward.GetQuantity(random), 0);
}

TEST(Reward, HasTheKeysOfTheTables) {
  // Fields missing from the input are written with their defaults, so the output is longer than
  // what was read.
  auto reward = engine::FromJson<Reward>(R"({"ItemName":"xp","QuantityMin":3,"QuantityMax":5,"IsScalable":true})");
  EXPECT_EQ(engine::ToJson(reward), R"({"ItemName":"xp","QuantityMin":3,"QuantityMax":5,"NumRewardsMin":1,)"
                                    R"("NumRewardsMax":1,"Weight":1.0,"IsScalable":true})");
}

}  // namespace
