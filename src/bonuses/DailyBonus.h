#pragma once
#include "bonuses/TimedBonus.h"

class StagesController;

// Once a day, and more for everything that the player has completed in the stages.
class DailyBonus : public IntervalBonus {
 public:
  static constexpr const char* mc_sDailyBonusRef = "daily_bonus";
  static constexpr int SecondsInOneDay = 86400;
  struct Base {
    int amount = 0;
    float leastHours = 0;  // a day is never worth less than so many hourly bonuses of the player's level
    std::shared_ptr<const TimedBonus> hourly;
  };
  DailyBonus(CasualGame& game, StagesController& stages, Base base, float bonusScale)
      : IntervalBonus(game, mc_sDailyBonusRef, SecondsInOneDay, bonusScale),
        m_stages(stages),
        m_baseBonus(std::move(base)) {}

  int GetBaseDailyBonus() const;
  int GetAdditionalDailyBonus() const;
  int GetNextBonusAmount() const override;

 private:
  StagesController& m_stages;
  const Base m_baseBonus;
};
