#pragma once
#include "bonuses/DailyBonus.h"
#include "bonuses/TimedBonus.h"

class GameSettings;
class LumoraGame;

// The bonuses that the lobby hands out. None before the first load is complete.
class PlayerBonusController : public VexoController {
 public:
  explicit PlayerBonusController(const GameSettings* gameSettings) : m_gameSettings(gameSettings) {}
  void UpdateFromInventory(LumoraGame& game);

  const std::shared_ptr<DailyBonus>& GetDailyBonus() const { return m_dailyBonus; }
  const std::shared_ptr<TimedBonus>& GetHourlyBonus() const { return m_hourlyBonus; }
  float GetHourlyBonusStreakMultiplier() const;

 private:
  // A screen may hold on to one while a new load replaces it.
  std::shared_ptr<DailyBonus> m_dailyBonus;
  std::shared_ptr<TimedBonus> m_hourlyBonus;
  const GameSettings* const m_gameSettings;
};
