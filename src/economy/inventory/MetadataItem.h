// Times and loose facts that belong to something else, kept as texts. Times are Unix seconds.
#pragma once
#include <optional>

#include "economy/inventory/Item.h"
#include "engine/base/DateTime.h"

class MetadataItem : public Item {
 public:
  static constexpr int DateUnset = -1;
  struct MetadataTraits {
    static constexpr const char* mc_sLastClaimed = "last_claimed";
    static constexpr const char* mc_sActivatedAt = "activated_at";
  };

  std::optional<int> LastClaimTime() const {
    if (GetViewModelValue(MetadataTraits::mc_sLastClaimed).is_null()) return {};
    return GetTraitInt(MetadataTraits::mc_sLastClaimed);
  }
  engine::DateTime GetTraitDateTime(std::string_view traitName) const;  // of an older client, which kept dates
  int ActivatedAt() const { return GetTraitInt(MetadataTraits::mc_sActivatedAt, DateUnset); }
  void SetLastClaimedAt(int epoch) { SetTraitValue(MetadataTraits::mc_sLastClaimed, std::to_string(epoch)); }
  void SetActivatedAt(int epoch) { SetTraitValue(MetadataTraits::mc_sActivatedAt, std::to_string(epoch)); }
  void SetTraitValue(const std::string& traitKey, const std::string& value) { SetItemTrait(traitKey, value); }
  void ClearTrait(const std::string& traitKey) {
    if (!GetViewModelValue(traitKey).is_null()) SetTraitValue(traitKey, "");
  }
};

// Of counts that begin anew each day. Without a network the device's clock sets the time of the reset, and one that
// lies behind the next day was set by a clock that ran ahead.
inline bool IsResetDue(int resetTime, int currentTime, int nextResetTime) {
  constexpr std::int64_t kDay = 24 * 60 * 60;
  return resetTime < currentTime || resetTime > nextResetTime + kDay;
}

// How many gifts were received since the last reset.
class ReceivedGiftsInventoryItem : public Item {
 public:
  static constexpr const char* GIFTS_RECEIVED_TRAIT = "gifts_received";
  static constexpr const char* NEXT_RESET_TIME_TRAIT = "next_reset_time";

  void Refresh(int currentTime, int nextResetTime) {
    if (!IsResetDue(GetTraitInt(NEXT_RESET_TIME_TRAIT), currentTime, nextResetTime)) return;
    SetItemTrait(GIFTS_RECEIVED_TRAIT, 0);
    SetItemTrait(NEXT_RESET_TIME_TRAIT, nextResetTime);
  }
  void IncrementTotal() { SetItemTrait(GIFTS_RECEIVED_TRAIT, GetTotal() + 1); }
  int GetTotal() const { return GetTraitInt(GIFTS_RECEIVED_TRAIT); }
};
