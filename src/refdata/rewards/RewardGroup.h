#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "refdata/rewards/Reward.h"

// What one grant of a group hands out: all of it, one reward drawn by weight, or the reward with the lowest weight that
// may be awarded.
enum class GrantMethod { All, Random, Sequential };
JSON_ENUM(GrantMethod, All, Random, Sequential)

struct RewardGroup {
  // Whether an item may still be granted; without one, all may.
  using CanAward = std::function<bool(const std::string& item)>;

  std::string GroupName = "none";
  GrantMethod grantMethod = GrantMethod::All;
  float scaleFactor = 1;  // what the quantities were scaled by, or a scale that the owner applies by itself
  std::vector<Reward> Rewards;

  RewardGroup() = default;
  explicit RewardGroup(GrantMethod method, std::vector<Reward> rewards = {})
      : grantMethod(method), Rewards(std::move(rewards)) {}

  void AddReward(Reward reward) { Rewards.push_back(std::move(reward)); }
  void AddReward(const std::string& item, int quantity);

  // The rewards of one grant.
  std::vector<Reward> GetRewards(const CanAward& canAward = {}, engine::Random& random = engine::TheRandom()) const;
  // With `repeatLastReward`, a group of which nothing may be awarded any more gives its highest weight.
  std::optional<Reward> GetSequentialReward(bool repeatLastReward, const CanAward& canAward = {}) const;
  static std::optional<Reward> GetRandomReward(const std::vector<Reward>& rewards,
                                               engine::Random& random = engine::TheRandom());

  // What one grant gives, with every quantity drawn: whoever pays this group shows the same.
  RewardGroup Settle(const CanAward& canAward = {}, engine::Random& random = engine::TheRandom()) const;

  // A copy named "..._scaled", in which the quantities of the scalable rewards are multiplied.
  RewardGroup CreateScaledClone(float scalar) const;
};
