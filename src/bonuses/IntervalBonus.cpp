/*
 * Pays a bonus when its interval has passed since the claim time kept in the bonus item.
 * ClaimBonus checks the time, pays, reports and only then stores the new claim time, so an attempt
 * that paid nothing leaves the bonus open.
 */
#include "bonuses/IntervalBonus.h"

#include <cmath>

#include "analytics/CasualTallix.h"
#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"

IntervalBonus::IntervalBonus(CasualGame& game, const std::string& itemReference, int interval, float bonusScale)
    : m_game(game),
      m_bonusItem(game.m_inventory->GetItem<PlayerBonusItem>(itemReference)),
      m_interval(interval),
      m_bonusScale(bonusScale) {}

bool IntervalBonus::IsAvailable() const { return m_bonusItem && m_game.IsOnlineAndTimeValid(); }

int IntervalBonus::GetSecondsUntilNextBonus() const {
  const double claimed = IsAvailable() ? std::nearbyint(m_bonusItem->LastClaimedAt()) : -1;
  // Rounding makes the comparison with -1 exact. That value, like a claim time that lies ahead of
  // the clock, means no waiting.
  if (claimed == -1 || m_game.m_time->LiesAhead(claimed)) return 0;
  // Claimed at 1000 with an interval of 3600, the bonus has 600 seconds left at 4000 and gives
  // -400 at 5000.
  return engine::TruncateToInt(claimed + m_interval - m_game.GetTime());
}

int IntervalBonus::Scaled(float amount) const { return engine::TruncateToInt(std::ceil(m_bonusScale * amount)); }

IntervalBonus::Deltas IntervalBonus::GetRewardTransaction() const {
  return {{m_game.SoftCurrencyName(), GetNextBonusAmount()}};
}

bool IntervalBonus::ClaimBonus() {
  if (!IsAvailable() || GetSecondsUntilNextBonus() > 0) return false;
  const std::string reference = m_bonusItem->GetReference();
  auto& inventory = *m_game.m_inventory;
  // Taken before the payment, to tell afterwards whether coins arrived although the transaction
  // reported a failure.
  const int coins = inventory.QuantityOfItem(m_game.SoftCurrencyName());
  const bool isPaid = engine::Guard("Paying " + reference,
                                    [&] { inventory.Transaction(GetRewardTransaction(), "player_bonus", reference); });
  // Once the coins have arrived the bonus counts as claimed, even if something else that belonged to it failed.
  if (!isPaid && inventory.QuantityOfItem(m_game.SoftCurrencyName()) == coins) return false;
  engine::Guard("Telling of " + reference, [&] {
    m_game.m_tallixController->LogGenericEvent("timed_bonus_claimed", reference, GetAnalyticsData());
  });
  m_bonusItem->SetLastClaimed(m_game.GetTime());
  inventory.SendInventory();
  return true;
}
