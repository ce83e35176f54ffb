/*
 * Counts on the device how often an event's banner was shown, in a fixed number of slots that each
 * hold an event, a count and an expiry. GetShowCount gives an event its slot, so it must come
 * before IncrementShowCount, which does nothing for an event without one.
 */
#include "events/live/LobbyBanners.h"

#include <limits>

#include "engine/platform/Settings.h"
#include "refdata/CasualDataStoreModel.h"

using engine::DeviceSettings;

static std::string EventKey(int slot) { return "lobby_banner_event_reference_" + std::to_string(slot); }
static std::string CountKey(int slot) { return "lobby_banner_show_count_" + std::to_string(slot); }
static std::string ExpiryKey(int slot) { return "lobby_banner_event_expiry_" + std::to_string(slot); }

int LobbyBanner::FindSlot(const std::string& gameEventReference) {
  for (int slot = 0; slot < MAX_BANNER_PREFS; ++slot)
    if (DeviceSettings().GetText(EventKey(slot)) == gameEventReference) return slot;
  return -1;
}

// Not a mere read: an unknown event takes over a slot and starts at 0.
int LobbyBanner::GetShowCount(const std::string& gameEventReference, int resourceEndTime) {
  int slot = FindSlot(gameEventReference);
  if (slot >= 0) return DeviceSettings().GetInt(CountKey(slot));
  slot = FindSlot("");
  if (slot < 0) {
    constexpr int kNever = std::numeric_limits<int>::max();
    slot = 0;
    int first = kNever;
    // The slot that expires first gives way: of 300 and 100 it is the one with 100, whose event
    // loses its count. Equal expiries leave the lower slot chosen, and a slot without a saved
    // expiry counts as the last to go.
    for (int other = 0; other < MAX_BANNER_PREFS; ++other) {
      const int expiry = DeviceSettings().GetInt(ExpiryKey(other), kNever);
      if (expiry < first) first = expiry, slot = other;
    }
  }
  DeviceSettings().SetText(EventKey(slot), gameEventReference);
  DeviceSettings().SetInt(CountKey(slot), 0);
  DeviceSettings().SetInt(ExpiryKey(slot), resourceEndTime);
  return 0;
}

void LobbyBanner::IncrementShowCount(const std::string& gameEventReference) {
  const int slot = FindSlot(gameEventReference);
  if (slot >= 0) DeviceSettings().SetInt(CountKey(slot), DeviceSettings().GetInt(CountKey(slot)) + 1);
}

void LobbyBanner::ResetShowCount(const std::string& gameEventReference) {
  const int slot = FindSlot(gameEventReference);
  if (slot >= 0) DeviceSettings().SetInt(CountKey(slot), 0);
}

std::shared_ptr<const LobbyBanner> LobbyBanners::Get(const std::string& lobbyBannerReference) const {
  const auto record = Data().LobbyBanners()->Get(lobbyBannerReference);
  return record ? std::make_shared<LobbyBanner>(*record) : nullptr;
}
