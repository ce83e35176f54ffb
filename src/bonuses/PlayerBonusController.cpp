/*
 * Builds the hourly and the daily bonus from the game settings and the loaded bonus configs. Each
 * update makes new objects and leaves the old ones unchanged for whoever still holds them.
 */
#include "bonuses/PlayerBonusController.h"

#include <cmath>

#include "engine/base/Numbers.h"
#include "refdata/GameSettings.h"
#include "refdata/LMDataStoreController.h"

void PlayerBonusController::UpdateFromInventory() {
  const float interval = m_gameSettings->GetFloat("TimedBonusInterval", 1);
  const TimedBonus::Streak streak{m_gameSettings->GetInt("TimedBonusMaxStreak", 1), GetHourlyBonusStreakMultiplier()};
  // Fractions of a second are dropped: 90.7 becomes 90.
  m_hourlyBonus = std::make_shared<TimedBonus>(m_game, m_data->Data().BonusConfigs_2_1, streak,
                                               engine::TruncateToInt(std::floor(interval)),
                                               m_gameSettings->GetFloat("HourlyBonusScale", 1));
  // Must come after the hourly bonus, which it keeps for its least amount; built earlier, it would
  // hold the previous one or none.
  m_dailyBonus =
      std::make_shared<DailyBonus>(m_game, *m_stages,
                                   DailyBonus::Base{m_gameSettings->GetInt("DailyBonusBaseAmount", 0),
                                                    m_gameSettings->GetFloat("DailyBonusLeastHours", 0), m_hourlyBonus},
                                   m_gameSettings->GetFloat("DailyBonusScale", 1));
}

float PlayerBonusController::GetHourlyBonusStreakMultiplier() const {
  return m_gameSettings->GetFloat("TimedBonusStreakMultiplier", 1);
}
