/*
 * Works out the amount of a jackpot from the clock alone, so nothing has to be added up between
 * calls. The constructor derives the growth rate and the update interval from the rules.
 */
#include "spare/JackpotEventData.h"

#include <algorithm>
#include <cmath>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"

static double Now() { return CasualGame::Get()->m_time->CurrentUnixTime(); }

JackpotEventData::JackpotEventData(Rules rules, Win last, Win next)
    : m_rules(std::move(rules)), m_lastBotWin(std::move(last)), m_nextBotWin(std::move(next)) {
  const float span = std::floor(m_rules.payoutMultiplier * dummyMaxBet);
  // With a multiplier of 5 the span is 500; in at most 100 seconds that makes 5 a second and an
  // interval of 0.2. If there is time enough, the rate stays 1.
  if (m_rules.maxTimeUntilJackpot < span) m_payoutGrowthRate = span / m_rules.maxTimeUntilJackpot;
  m_updateInterval = std::max(1 / m_payoutGrowthRate, 0.1f);
  m_maxAllowedTimeSinceLastSuccessfulQuery =
      engine::TheRandom().Float(m_rules.minBotWinInterval, m_rules.maxBotWinInterval);
}

bool JackpotEventData::UpdateJackpotWinner() {
  if (m_nextBotWin.time > Now()) return false;
  m_lastBotWin = m_nextBotWin;
  m_isJackpotOutOfBounds = false;
  return true;
}

// The winner is brought up to date first, since the elapsed time counts from the last win. A last
// win in the future gives 0 and marks the payout as invalid.
JackpotEventData::Value JackpotEventData::GetCurrentJackpotValue() {
  const bool didWinnerUpdate = UpdateJackpotWinner();
  const double elapsed = Now() - m_lastBotWin.time;
  m_isJackpotOutOfBounds |= elapsed < 0;
  return {elapsed < 0 ? 0 : m_basePayout + engine::RoundToInt(m_payoutGrowthRate * elapsed), didWinnerUpdate};
}

// Some time after the next win is allowed, drawn at random for each jackpot.
bool JackpotEventData::IsDataOutOfDate() const {
  return m_nextBotWin.time + m_maxAllowedTimeSinceLastSuccessfulQuery < Now();
}
