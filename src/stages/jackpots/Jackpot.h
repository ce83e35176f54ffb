#pragma once
#include <memory>

#include "engine/base/DateTime.h"
#include "refdata/records/BonusRecords.h"
#include "refdata/rewards/RewardGroup.h"

class CasualGame;

// The value of one jackpot: it grows by the second from its base to its maximum. Now and then somebody wins it, by a
// timetable that repeats since 1970 and is the same everywhere.
class Jackpot {
 public:
  Jackpot(CasualGame& game, std::shared_ptr<const RDJackpot> record) : m_jackpot(std::move(record)), m_game(game) {}

  const std::shared_ptr<const RDJackpot> m_jackpot;
  int JackpotIndex() const { return m_jackpot->jackpotIndex; }
  bool IsUnlockedByNumberOfCards(int cards) const { return cards >= m_jackpot->cardsRequired; }
  bool IsAvailable(bool maxBet, int cards) const { return maxBet && IsUnlockedByNumberOfCards(cards); }
  bool IsUnlockedByBetTier(int tier) const { return tier >= m_jackpot->minimumBetTier; }

  int GetCurrentJackpotValue(int maxBet, float multiplier = 1);
  RewardGroup GetWinReward(int maxBet, float multiplier = 1);
  void SetLocalWinner();  // the player has won it: it grows anew until the timetable's next win
  const std::string& GetLastWinName() const { return m_lastWinName; }  // empty unless that was he

  float GetUpdateInterval() const { return m_updateInterval; }  // seconds in which the value grows by one, at least 0.1

 private:
  void CalculatePayoutValues(int maxBet, float multiplier);
  void UpdateJackpotBotWinner(engine::DateTime now);

  CasualGame& m_game;
  float m_updateInterval = 0.5f;
  int m_basePayout = 0;
  int m_maxPayout = 0;
  float m_payoutGrowthRate = 0;         // coins a second
  bool m_isInvalidPrizeLogged = false;  // offline every look finds one
  engine::DateTime m_lastWinTime = engine::DateTime::FromUnix(0);
  std::string m_lastWinName;
  engine::DateTime m_nextBotWinTime = engine::DateTime::FromUnix(0);
};
