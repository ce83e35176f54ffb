/*
 * Works out how large the daily bonus is and when it can be collected, and pays it into the
 * inventory. The amount adds a part for the club's level to one for its league. The claim time
 * lives in an inventory item and moves on only after the payment, so a failed claim can be
 * repeated.
 */
#include "bonuses/club/ClubsDailyBonusController.h"

#include <algorithm>

#include "bonuses/club/ClubsDailyBonusItem.h"
#include "competition/clubs/ClubLevels.h"
#include "competition/clubs/ClubsController.h"
#include "core/CasualGame.h"
#include "core/NewDay.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "events/leagues/LeaguesController.h"

static constexpr int kDay = 86400;

// Without an item, or before the first claim, the time reads -1 and now is returned, so the bonus
// is open at once.
engine::DateTime ClubsDailyBonusController::GetCurrentClaimTime() const {
  const auto item = m_game.m_inventory->GetItem<ClubsDailyBonusItem>(ClubsDailyBonusMetadata);
  const auto time = engine::DateTime::FromUnix(item ? item->GetNextClaimTime() : -1), now = m_game.m_time->UtcNow();
  return time.ToUnix() < 0 || m_game.m_time->LiesAhead(time.ToUnix()) ? now : time;
}

int ClubsDailyBonusController::SecondsUntilNextCollect() const {
  return std::max(0, GetCurrentClaimTime().ToUnix() - m_game.m_time->CurrentUnixTime());
}

// Readiness comes first: without the item the claim time would read as now, and the bonus as
// collectable.
bool ClubsDailyBonusController::IsDue() const {
  return m_game.m_inventory->IsReadyForUse() && CurrentBonusQuantity() > 0 && CanCollectBonus();
}

// A level amount of 0 stands; a negative one, or no club, falls back to the base setting.
int ClubsDailyBonusController::GetBaseValue() const {
  const auto club = m_game.m_clubs->GetClub();
  const int amount = club ? m_game.m_clubLevels->GetClubDailyBonusAmountForLevel(club->GetCurrentLevel()) : -1;
  return amount >= 0 ? amount : GetBaseSettingValue();
}

int ClubsDailyBonusController::GetLeagueBonus() const {
  const auto league = m_game.m_leagues->GetCurrentLeague(EntityType::Club);
  return league && league->IsDataValid() ? league->GetLeagueDailyBonus() : 0;
}

std::string ClubsDailyBonusController::GetHardCurrencyReference() const {
  engine::LogError("Error missing HardCurrencyReference in ClubsDailyBonusController");
  return "";
}

bool ClubsDailyBonusController::ClaimClubBonus() {
  auto& inventory = *m_game.m_inventory;
  if (!m_game.m_time->IsTimeAccurate() || !CanCollectBonus()) return false;
  // What can't be remembered isn't paid, and what wasn't paid can still be collected.
  if (!inventory.GetItem(ClubsDailyBonusMetadata)) return false;
  const int amount = CurrentBonusQuantity();
  // An amount of 0 books nothing, yet still uses up the day.
  if (amount != 0 &&
      !inventory.Transaction(GetHardCurrencyReference(), amount, ClubsDailyBonusMetadata, "claim_clubs_daily_bonus"))
    return false;
  AdvanceClaimTime();
  return true;
}

void ClubsDailyBonusController::AdvanceClaimTime() {
  int reset = m_game.m_time->GetNextResetTime(GetHourOfNewDay());
  // A reset at 1000 seen at 1000 becomes 87400; unchanged, it would let the bonus be collected
  // again at once.
  if (reset <= m_game.m_time->CurrentUnixTime()) reset += kDay;  // in the very second of a reset
  if (const auto item = m_game.m_inventory->GetItem<ClubsDailyBonusItem>(ClubsDailyBonusMetadata))
    item->SetNextClaimTime(reset);
}
