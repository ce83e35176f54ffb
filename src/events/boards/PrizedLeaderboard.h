#pragma once
#include "events/boards/LeaderboardDefinition.h"
#include "refdata/rewards/RewardScaleSet.h"

// A board, and what its ranks bring.
struct PrizedLeaderboard {
  LeaderboardDefinition m_leaderboard;
  std::optional<RewardScaleSet> m_rewards;
};
