// To whom the player has sent gifts since the last reset.
#pragma once
#include "economy/inventory/MetadataItem.h"

// Keeps the receivers of gifts in numbered traits of an inventory item, one user to a slot, beside
// their total and the time of the next reset. Refresh empties the slots once a reset is due, so it
// belongs before the other calls. The caller passes the send limit each time, and slots beyond it
// are neither read nor cleared.
class SentGiftsInventoryItem : public Item {
 public:
  void Refresh(int currentTime, int nextResetTime, int sendLimit) {
    if (!IsResetDue(GetTraitInt(NEXT_RESET_TIME_TRAIT), currentTime, nextResetTime)) return;
    SetItemTrait(NEXT_RESET_TIME_TRAIT, nextResetTime);
    SetItemTrait(TOTAL_USERS_SENT_GIFTS, 0);
    for (int slot = 0; slot < sendLimit; ++slot) SetItemTrait(SlotName(slot), "");
  }
  void RegisterUsers(const std::vector<std::string>& userIds, int sendLimit) {
    size_t registered = 0;
    // Fills the gaps in order. With a limit of 5, 3 slots taken and 3 new users, 2 are stored and
    // the total becomes 5.
    for (int slot = 0; slot < sendLimit && registered < userIds.size(); ++slot)
      if (GetTraitString(SlotName(slot)).empty()) SetItemTrait(SlotName(slot), userIds[registered++]);
    SetItemTrait(TOTAL_USERS_SENT_GIFTS, GetTotalSent() + int(registered));
  }
  bool IsUserRegistered(const std::string& userId, int sendLimit) const {
    for (int slot = 0; slot < sendLimit; ++slot)
      if (GetTraitString(SlotName(slot)) == userId) return true;
    return false;
  }
  int GetNextReset() const { return GetTraitInt(NEXT_RESET_TIME_TRAIT); }  // Unix seconds
  int GetTotalSent() const { return GetTraitInt(TOTAL_USERS_SENT_GIFTS); }

 private:
  static constexpr const char* USERS_SENT_GIFTS_BASE_TRAIT = "users_sent_gifts_user_";
  static constexpr const char* TOTAL_USERS_SENT_GIFTS = "total_users_sent_gifts";
  static constexpr const char* NEXT_RESET_TIME_TRAIT = "next_reset_time";
  static std::string SlotName(int slot) { return USERS_SENT_GIFTS_BASE_TRAIT + std::to_string(slot); }
};
