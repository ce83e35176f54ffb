/*
 * Offers every set whose record lists the given place and whose schedule is active, provided that
 * the table, the feature, the level gate and a valid online time are there.
 */
#include "events/offers/LTOs.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/gates/LevelGates.h"
#include "events/offers/DynamicOfferSets.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/Features.h"

void LTOs::TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint surfacePoint) {
  const auto table = Data().LTOs();
  if (!table || !m_game.m_features->GetValue("sales_2019") || !m_game.m_levelGates->IsUnlocked("ltos") ||
      !m_game.IsOnlineAndTimeValid())
    return;
  for (auto& record : table->GetDocuments()) {
    if (std::ranges::count(record->surfacePoints, int(surfacePoint)) == 0) continue;
    const auto schedule = m_game.m_schedules->Get(record->schedule);
    const auto set = schedule->IsActive() ? m_game.m_offerSets->Get(record->offerSet) : nullptr;
    // The schedule's end becomes the expiry of a new record; view limits apply.
    if (set) set->ShowOffer(true, schedule->EndTime().ToUnix(), SOURCE_KEY);
  }
}
