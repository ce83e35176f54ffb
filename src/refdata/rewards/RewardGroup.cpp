#include "refdata/rewards/RewardGroup.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/Numbers.h"

static int DrawBetween(int min, int max, engine::Random& random) {
  return random.Int(min, std::min(max, std::numeric_limits<int>::max() - 1) + 1);
}

int Reward::GetQuantity(engine::Random& random) const { return DrawBetween(QuantityMin, QuantityMax, random); }

int Reward::GetNumRewards(engine::Random& random) const { return DrawBetween(NumRewardsMin, NumRewardsMax, random); }

void Reward::SetQuantity(float quantity) { SetQuantity(std::max(engine::TruncateToInt(std::floor(quantity)), 1)); }

void RewardGroup::AddReward(const std::string& item, int quantity) {
  AddReward({.ItemName = item, .QuantityMin = quantity, .QuantityMax = quantity});
}

std::vector<Reward> RewardGroup::GetRewards(const CanAward& canAward, engine::Random& random) const {
  if (grantMethod != GrantMethod::Random && grantMethod != GrantMethod::Sequential) return Rewards;
  auto pick =
      grantMethod == GrantMethod::Random ? GetRandomReward(Rewards, random) : GetSequentialReward(true, canAward);
  return pick ? std::vector{*pick} : std::vector<Reward>{};
}

std::optional<Reward> RewardGroup::GetRandomReward(const std::vector<Reward>& rewards, engine::Random& random) {
  if (rewards.empty()) return {};
  float total = 0;
  for (auto& reward : rewards) total += reward.Weight;
  // Off both ends, so that a reward of weight 0 at either end is never drawn.
  float draw = random.Float(0.001f, std::max(total - 0.001f, 0.001f)), sum = 0;
  for (auto& reward : rewards)
    if ((sum += reward.Weight) >= draw) return reward;
  return {};
}

std::optional<Reward> RewardGroup::GetSequentialReward(bool repeatLastReward, const CanAward& canAward) const {
  const Reward *next = nullptr, *last = nullptr;
  for (auto& reward : Rewards) {
    if ((!next || reward.Weight < next->Weight) && (!canAward || canAward(reward.ItemName))) next = &reward;
    if (!last || reward.Weight > last->Weight) last = &reward;
  }
  if (!next && repeatLastReward) next = last;
  return next ? std::optional(*next) : std::nullopt;
}

RewardGroup RewardGroup::Settle(const CanAward& canAward, engine::Random& random) const {
  RewardGroup settled = *this;
  settled.grantMethod = GrantMethod::All;
  settled.Rewards = GetRewards(canAward, random);
  for (auto& reward : settled.Rewards) reward.SetQuantity(reward.GetQuantity(random));
  return settled;
}

RewardGroup RewardGroup::CreateScaledClone(float scalar) const {
  RewardGroup clone = *this;
  clone.GroupName += "_scaled";
  clone.scaleFactor *= scalar;
  for (auto& reward : clone.Rewards) {
    if (!reward.IsScalable) continue;
    reward.QuantityMin = engine::RoundToInt(float(reward.QuantityMin) * scalar);
    reward.QuantityMax = engine::RoundToInt(float(reward.QuantityMax) * scalar);
  }
  return clone;
}
