#pragma once
#include "bonuses/DailyBonus.h"
#include "bonuses/TimedBonus.h"

class GameSettings;
class LMDataStoreController;

// The bonuses that the lobby hands out. None before the first load is complete.
class PlayerBonusController : public VexoController {
 public:
  PlayerBonusController(CasualGame& game, const LMDataStoreController* data, StagesController* stages,
                        const GameSettings* gameSettings)
      : m_game(game), m_data(data), m_stages(stages), m_gameSettings(gameSettings) {}
  void UpdateFromInventory();

  const std::shared_ptr<DailyBonus>& GetDailyBonus() const { return m_dailyBonus; }
  const std::shared_ptr<TimedBonus>& GetHourlyBonus() const { return m_hourlyBonus; }
  float GetHourlyBonusStreakMultiplier() const;

 private:
  // A screen may hold on to one while a new load replaces it.
  std::shared_ptr<DailyBonus> m_dailyBonus;
  std::shared_ptr<TimedBonus> m_hourlyBonus;
  CasualGame& m_game;
  const LMDataStoreController* const m_data;
  StagesController* const m_stages;
  const GameSettings* const m_gameSettings;
};
