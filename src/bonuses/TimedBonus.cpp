#include "bonuses/TimedBonus.h"

#include "analytics/records/EventRecords.h"
#include "core/CasualGame.h"
#include "engine/base/Numbers.h"

int TimedBonus::GetLevelAmount() const {
  const int level = m_game.m_inventory->GetUserLevel();
  std::shared_ptr<const RDBonusConfig> nearest;
  for (auto& config : m_configs->GetDocuments())
    if (config->maxLevel >= level && (!nearest || config->maxLevel < nearest->maxLevel)) nearest = config;
  return nearest ? nearest->bonusAmount : 0;
}

int TimedBonus::GetNextBonusAmount() const {
  int amount = GetLevelAmount();
  if (GetCurrentStreak() == m_streak.max) amount = engine::RoundToInt(m_streak.multiplier * float(amount));
  return Scaled(float(amount));
}

// The new row begins with the payment. A step of its own would be missing when the game ends between them.
TimedBonus::Deltas TimedBonus::GetRewardTransaction() const {
  auto rewards = IntervalBonus::GetRewardTransaction();
  const int lit = GetCurrentStreak();
  rewards[mc_sHourlyBonusRef] += lit < m_streak.max ? 1 : -lit;
  return rewards;
}

CasualTallixData TimedBonus::GetAnalyticsData() const { return LMLogIntervalBonus(GetCurrentStreak() == m_streak.max); }
