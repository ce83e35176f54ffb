/*
 * Turns happenings in the game into offers in two steps. ReportTrigger compares a change with the
 * thresholds of the trigger table and buffers the references that fire. TriggerSalesAtSurfacePoint
 * later shows running sets again and seeks one new set whose record names a buffered trigger.
 * Opening one empties the buffer and starts a cooldown, which Update counts down.
 */
#include "events/offers/TSOs.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/gates/LevelGates.h"
#include "engine/base/Random.h"
#include "events/offers/DynamicOfferSets.h"
#include "events/schedules/EventSchedules.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"

// ---------- what has happened

bool TSOs::DidActivate(GameTriggerType triggerType, float threshold, float beforeValue, float afterValue) {
  // Only the way up across the threshold counts: for 0.5, a change from 0.4 to 0.5 passes, one
  // from 0.5 to 0.6 doesn't.
  const bool isPassed = beforeValue < threshold && threshold <= afterValue;
  switch (triggerType) {
    using enum GameTriggerType;
    case TutorialComplete:
    case CancelStorePurchase:
      return true;
    case LapsedSpenderMinutes:
    case LevelUp:
      return threshold <= 0 || isPassed;
    case CollectionProgress:
    case GoalEventProgress:
      return isPassed;
    case SoftCurrencyLessThan:
    case HardCurrencyLessThan:
      // Looks at the new value alone, so each report below the threshold fires again.
      return afterValue < threshold;
    case Invalid:
      return false;
  }
  return false;
}

void TSOs::ReportTrigger(GameTriggerType triggerType, float beforeValue, float afterValue) {
  const auto triggers = Data().GameTriggers();
  if (!triggers) return;
  for (auto& trigger : triggers->GetDocuments()) {
    if (trigger->triggerType != triggerType || !DidActivate(triggerType, trigger->threshold, beforeValue, afterValue))
      continue;
    if (m_triggerBuffer.size() >= MAX_BUFFER_SIZE) m_triggerBuffer.pop_front();
    m_triggerBuffer.push_back(trigger->reference);
  }
}

// ---------- what it opens

bool TSOs::IsScheduled(const RDTSO& record) const { return m_game.m_schedules->Get(record.schedule)->IsActive(); }

// Offers that run already leave the list of candidates. True when a new one may run beside them.
bool TSOs::ReopenRunningOffers(Candidates& candidates) {
  bool allowOverlap = true;
  Candidates running;
  for (auto& set : m_game.m_offerSets->GetActiveSetsBySource(SOURCE_KEY)) {
    const auto found = std::ranges::find_if(candidates, [&](auto& candidate) {
      return candidate->offerSet == set->m_reference && IsScheduled(*candidate);
    });
    // A running set without a scheduled candidate at this place is neither shown nor able to
    // forbid an overlap.
    if (found == candidates.end()) continue;
    allowOverlap = allowOverlap && (*found)->allowOverlap;
    running.push_back(*found);
    set->ShowExistingOffer(true);
  }
  std::erase_if(candidates, [&](auto& candidate) { return std::ranges::count(running, candidate) > 0; });
  return allowOverlap;
}

void TSOs::TriggerSalesAtSurfacePoint(LMDynamicOfferSurfacePoint surfacePoint) {
  const auto table = Data().TSOs();
  if (!table || !m_game.m_features->GetValue("sales_2019") || !m_game.m_levelGates->IsUnlocked("tsos") ||
      !m_game.IsOnlineAndTimeValid())
    return;
  Candidates candidates = table->GetDocuments();
  std::erase_if(candidates,
                [&](auto& record) { return std::ranges::count(record->surfacePoints, int(surfacePoint)) == 0; });
  const bool allowOverlap = ReopenRunningOffers(candidates);
  // Stands after the running offers, so the cooldown holds back new sets only.
  if (m_cooldownRemaining > 0) return;
  // Overlap needs the consent of both sides, the running offers and the new one.
  if (!allowOverlap) std::erase_if(candidates, [](auto& candidate) { return !candidate->allowOverlap; });

  for (auto trigger = m_triggerBuffer.rbegin(); trigger != m_triggerBuffer.rend(); ++trigger)
    for (auto& candidate : candidates) {
      // Open comes last because it rolls the chance and shows the offer. If it fails, the search
      // goes on and the buffer stays.
      if (candidate->gameTrigger != *trigger || !IsScheduled(*candidate) || !Open(*candidate)) continue;
      m_triggerBuffer.clear();
      m_cooldownRemaining = float(m_game.m_gameSettings->GetInt("tso_cooldown_seconds", MAX_COOLDOWN_DEFAULT));
      return;
    }
}

bool TSOs::Open(const RDTSO& record) {
  const auto set = m_game.m_offerSets->Get(record.offerSet);
  const float chance = record.triggerChance;
  // At 0.25 a roll of 0.25 or more fails; a chance of 0 or less, or of 1 or more, skips the roll.
  if (!set || (chance > 0 && chance < 1 && engine::TheRandom().Unit() >= chance)) return false;
  const int end = m_game.m_schedules->Get(record.schedule)->EndTime().ToUnix();
  const int expiry = VexoMath::Sum(m_game.GetTime(), std::int64_t(record.activationIntervalMinutes) * 60);
  // At time 1000, 10 minutes give 1600, but a schedule that ends at 1500 cuts that to 1500.
  return set->ShowOffer(true, std::min(expiry, end), SOURCE_KEY);
}
