/*
 * Works out a jackpot's present value from the time since its last win. Wins by others aren't
 * stored but follow from the clock and the record, so devices with the same data arrive at the
 * same times. GetCurrentJackpotValue refreshes the payout range and the last win before it uses
 * them.
 */
#include "stages/jackpots/Jackpot.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

using engine::TimeSpan;

// The intervals from one win to the next lie at these places between the shortest and the longest.
static constexpr float randomNumbers[] = {0.90f, 0.28f, 0.72f, 0.63f, 0.80f, 0.08f, 0.17f, 0.52f, 0.98f, 0.41f, 0.01f};
// Must stay the sum of the places above, as the length of a cycle is computed from it.
static constexpr float randomNumbersSum = 5.5f;

// With a bet of 100, multiplier 1, base multiplier 10 and payout multiplier 50, the value runs
// from 1000 to 6000. Over 2500 seconds that is 2 coins a second, shown every 0.5 seconds.
void Jackpot::CalculatePayoutValues(int maxBet, float multiplier) {
  m_basePayout = engine::TruncateToInt(float(maxBet) * multiplier * m_jackpot->basePayoutMultiplier);
  m_maxPayout = engine::TruncateToInt(m_jackpot->payoutMultiplier * float(maxBet) + float(m_basePayout));
  const float range = float(m_maxPayout) - float(m_basePayout);
  const float seconds = m_jackpot->maxTimeUntilJackpot;
  m_payoutGrowthRate = seconds < range ? range / std::max(seconds, 1.0f) : 1;
  m_updateInterval = std::max(1 / m_payoutGrowthRate, 0.1f);
}

void Jackpot::UpdateJackpotBotWinner(engine::DateTime now) {
  const bool isKnown = now < m_nextBotWinTime && !m_game.m_time->LiesAhead(m_lastWinTime.ToUnix());
  if (isKnown || !m_game.IsOnlineAndTimeValid()) return;
  const float shortest = m_jackpot->minBotWinInterval, range = m_jackpot->maxBotWinInterval - shortest;
  const float cycle = shortest * float(std::size(randomNumbers)) + range * randomNumbersSum;
  // Also keeps the remainder below from dividing by zero.
  if (!(cycle >= 1)) return;  // a jackpot that nobody else wins

  const std::int64_t seconds = now.ToUnix();
  // Goes back to the start of the cycle. With intervals from 100 to 300 seconds a cycle lasts
  // 2200, so second 5000 starts from 4400; wins follow at 4680, 4836 and 5080, which makes 4836
  // the last and 5080 the next.
  m_lastWinTime = engine::DateTime::FromUnix(seconds - seconds % std::int64_t(cycle));
  for (float place : randomNumbers) {
    const auto winTime = m_lastWinTime + TimeSpan::Seconds(shortest + range * place);
    if (winTime > now) {
      m_nextBotWinTime = winTime;
      return;
    }
    m_lastWinTime = winTime;
  }
}

int Jackpot::GetCurrentJackpotValue(int maxBet, float multiplier) {
  const auto now = m_game.GetCurrentTime();
  CalculatePayoutValues(maxBet, multiplier);
  UpdateJackpotBotWinner(now);
  if (now < m_lastWinTime) return 0;
  const auto milliseconds = (now - m_lastWinTime).ticks / (TimeSpan::kPerSecond / 1000);
  double value = m_basePayout + std::trunc(double(milliseconds) * 0.001 * double(m_payoutGrowthRate));
  // Checked while still a double, since converting a number beyond the range of int is undefined.
  if (value < m_basePayout || value > INT32_MAX) {
    if (!std::exchange(m_isInvalidPrizeLogged, true))
      engine::LogError("Invalid jackpot prize: {:.0f} -- Changing it to base amount: {}", value, m_basePayout);
    value = m_basePayout;
  }
  return std::min(int(value), m_maxPayout);
}

// The growth starts again from the base payout. The next win by others keeps its time.
void Jackpot::SetLocalWinner() {
  m_lastWinTime = m_game.GetCurrentTime();
  m_lastWinName = "Guest " + m_game.GetUserID();
}

// Take the reward before calling SetLocalWinner, which puts the value back to the base.
RewardGroup Jackpot::GetWinReward(int maxBet, float multiplier) {
  const int value = GetCurrentJackpotValue(maxBet, multiplier);
  if (auto reward = m_game.m_rewardGroups->Get(m_jackpot->baseRewardGroup)) {
    return reward->CreateScaledClone(float(value));
  }
  engine::LogError("MIssing reward group on jackpot: {}", m_jackpot->reference);
  return {};
}
