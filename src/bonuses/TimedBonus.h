#pragma once
#include "bonuses/IntervalBonus.h"
#include "refdata/DepotEntity.h"
#include "refdata/records/RewardRecords.h"

// The hourly bonus: more on higher levels. Each claim lights one place of a row, however late it comes; the claim after
// a full row is multiplied and starts a new one. The quantity of its item is the number of lit places.
class TimedBonus : public IntervalBonus {
 public:
  static constexpr const char* mc_sHourlyBonusRef = "timed_bonus";
  struct Streak {
    int max = 5;
    float multiplier = 1;
  };
  using Configs = std::shared_ptr<const DepotEntity<RDBonusConfig>>;  // what each range of levels is paid
  TimedBonus(CasualGame& game, Configs configs, Streak streak, int interval, float bonusScale)
      : IntervalBonus(game, mc_sHourlyBonusRef, interval, bonusScale),
        m_configs(std::move(configs)),
        m_streak(streak) {}

  int GetMaxStreak() const { return m_streak.max; }
  int GetCurrentStreak() const { return m_bonusItem ? m_bonusItem->Quantity() : 0; }
  int GetLevelAmount() const;  // without what the end of a row adds
  int GetNextBonusAmount() const override;
  CasualTallixData GetAnalyticsData() const override;

 private:
  Deltas GetRewardTransaction() const override;
  const Configs m_configs;
  const Streak m_streak;
};
