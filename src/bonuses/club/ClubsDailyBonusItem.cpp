/*
 * Keeps the claim time in two traits, and on reading lets the ticks decide over the Unix seconds.
 */
#include "bonuses/club/ClubsDailyBonusItem.h"

#include "engine/base/DateTime.h"
#include "engine/base/Text.h"

using engine::DateTime;

// An older version may have been the last to write.
int ClubsDailyBonusItem::GetNextClaimTime() {
  const int time = GetTraitInt(NextClaimTimeKey, -1);
  const auto ticks = engine::ReadNumber<std::int64_t>(GetTraitString(LegacyNextClaimTimeKey)).value_or(0);
  // Missing or unreadable ticks have become 0, which falls below the bound, so the Unix trait or
  // its -1 answers.
  if (ticks < INT32_MAX || ticks > DateTime::Max().Ticks()) return time;  // no date
  const int legacyTime = DateTime(ticks, DateTime::Kind::Utc).ToUnix();
  if (legacyTime != time) SetItemTrait(NextClaimTimeKey, legacyTime);
  return legacyTime;
}

void ClubsDailyBonusItem::SetNextClaimTime(int unixSecondsSinceEpoch) {
  SetItemTrait(NextClaimTimeKey, unixSecondsSinceEpoch);
  SetItemTrait(LegacyNextClaimTimeKey, std::to_string(DateTime::FromUnix(unixSecondsSinceEpoch).Ticks()));
}
