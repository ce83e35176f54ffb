/*
 * Counts the called balls and lets a power-up fire at every full interval while one is waiting;
 * balls in between raise the level of the waiting one. GetCallDelay reports on the latest
 * OnBallCalled only.
 */
#include "bingo/rules/PowerupLogic.h"

#include "bingo/rules/GameLogic.h"

PowerupLogic::PowerupLogic(GameLogic& logic, GameData& round)
    : m_gameLogic(logic),
      m_gameData(round),
      m_callsBeforePowerup(round.m_logicData->m_powerupConfig.GetCallInterval()) {}

// Null before the first power-up and past the last, so callers can ask for any index.
PowerupData* PowerupLogic::GetPowerup(int index) const {
  auto& powerups = m_gameData.m_gamePowerups;
  return index >= 0 && index < int(powerups.size()) ? &powerups[index] : nullptr;
}

void PowerupLogic::OnBallCalled(int balls) {
  m_hasFired = false;
  for (; balls > 0; --balls) {
    auto* waiting = GetPowerup(m_currentPowerup);
    // With an interval of 3 and two power-ups, balls 3 and 6 fire them; ball 9 finds none waiting.
    if (++m_currentCallIndex % m_callsBeforePowerup == 0) {
      auto* next = GetPowerup(++m_currentPowerup);
      if (waiting) {
        m_hasFired = true;
        SpawnPowerup(*waiting);
        m_gameLogic.OnNextPowerupReady(next);
      }
      if (next) m_gameLogic.OnPowerupLevelChanged(*next);
    } else if (waiting) {
      ++waiting->m_powerupLevel;
      m_gameLogic.OnPowerupLevelChanged(*waiting);
    }
  }
}

float PowerupLogic::GetCallDelay() const {
  return m_hasFired ? m_gameData.m_logicData->m_powerupConfig.m_powerupActivateDelay : 0;
}

void PowerupLogic::SpawnPowerup(PowerupData& powerup) { m_gameLogic.OnPowerupActivated(powerup); }
