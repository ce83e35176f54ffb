#pragma once
#include "bonuses/IntervalBonus.h"

class StagesController;

// Once a day, and more for everything that the player has completed in the stages.
class DailyBonus : public IntervalBonus {
 public:
  static constexpr const char* mc_sDailyBonusRef = "daily_bonus";
  static constexpr int SecondsInOneDay = 86400;
  DailyBonus(CasualGame& game, StagesController& stages, int baseAmount, float bonusScale)
      : IntervalBonus(game, mc_sDailyBonusRef, SecondsInOneDay, bonusScale),
        m_stages(stages),
        m_baseBonus(baseAmount) {}

  int GetBaseDailyBonus() const { return m_baseBonus; }
  int GetAdditionalDailyBonus() const;
  int GetNextBonusAmount() const override;

 private:
  StagesController& m_stages;
  const int m_baseBonus;
};
