#pragma once
#include "bingo/rules/PowerupData.h"

class GameData;
class GameLogic;

// The power meter: it fills with the called balls, and whenever it is full the next power-up of the round fires. What a
// power-up does is left to the game.
class PowerupLogic {
 public:
  PowerupLogic(GameLogic& logic, GameData& round);
  virtual ~PowerupLogic() = default;

  void OnBallCalled(int balls);
  const PowerupData* GetCurrentPowerup() const { return GetPowerup(m_currentPowerup - 1); }  // the one that fired last
  const PowerupData* GetNextPowerup() const { return GetPowerup(m_currentPowerup); }
  int GetPowerupInterval() const { return m_callsBeforePowerup; }
  int GetNumCallsUntilNextPowerup() const { return m_callsBeforePowerup - m_currentCallIndex % m_callsBeforePowerup; }
  float GetCallDelay() const;  // seconds that the next call waits because the latest one fired a power-up

 protected:
  virtual void SpawnPowerup(PowerupData& powerup);
  GameLogic& m_gameLogic;
  GameData& m_gameData;

 private:
  PowerupData* GetPowerup(int index) const;
  const int m_callsBeforePowerup;
  int m_currentCallIndex = 0;  // balls called
  int m_currentPowerup = 0;    // power-ups fired
  bool m_hasFired = false;     // one of them with the latest call
};
