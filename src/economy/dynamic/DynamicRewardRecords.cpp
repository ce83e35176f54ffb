/*
 * Keeps promised prizes in numbered slots, each made of three traits. An offer is known by its key
 * and its end together, so the same key with another end is another offer. Slots of past offers
 * aren't wiped; they count as free and are written over when needed.
 */
#include "economy/dynamic/DynamicRewardRecords.h"

#include "core/JSONHelper.h"

std::optional<int> DynamicRewardRecordHolder::Find(const std::function<bool(int slot)>& matches) const {
  for (int slot = 0; slot < MAX_RECORDS; ++slot)
    if (matches(slot)) return slot;
  return {};
}
std::optional<int> DynamicRewardRecordHolder::FindOffer(const std::string& key, int expiry) const {
  return Find([&](int slot) { return Expiry(slot) == expiry && Key(slot) == key; });
}

std::optional<ItemQuantities> DynamicRewardRecordHolder::Payload(int slot) const {
  return JSONHelper::Parse<std::optional<ItemQuantities>>(GetTraitString(std::to_string(slot) + "_payload"));
}

void DynamicRewardRecordHolder::Write(int slot, const std::string& key, int expiry, const std::string& payload) {
  const auto name = std::to_string(slot);
  SetItemTrait(name + "_key", key);
  SetItemTrait(name + "_expiry", expiry);
  SetItemTrait(name + "_payload", payload);
}

bool DynamicRewardRecordHolder::ReserveRewards(const ItemQuantities& rewards, const std::string& key, int expiry,
                                               int now) {
  if (key.empty() || rewards.empty() || expiry < now) return false;
  auto slot = FindOffer(key, expiry);
  // Only after looking for the offer's own slot, so that a new promise replaces its old one
  // instead of taking a second slot. An offer ending at 500 holds its slot at 500 and frees it at
  // 501.
  if (!slot) slot = Find([&](int free) { return Expiry(free) < now || Key(free).empty(); });
  if (!slot) return false;
  Write(*slot, key, expiry, JSONHelper::ToJson(rewards));
  return true;
}

std::optional<ItemQuantities> DynamicRewardRecordHolder::GetRewards(const std::string& key, int expiry, int now) const {
  if (key.empty() || expiry < now) return {};
  auto slot = FindOffer(key, expiry);
  return slot ? Payload(*slot) : std::nullopt;
}

std::set<std::string> DynamicRewardRecordHolder::GetReservedItems(int now) const {
  std::set<std::string> items;
  for (int slot = 0; slot < MAX_RECORDS; ++slot) {
    if (Key(slot).empty() || Expiry(slot) < now) continue;
    // A slot whose payload can't be had reserves nothing.
    for (auto& [item, quantity] : Payload(slot).value_or(ItemQuantities())) items.insert(item);
  }
  return items;
}

void DynamicRewardRecordHolder::ClearRecord(const std::string& key, int expiry, int now) {
  if (key.empty() || expiry < now) return;
  // The empty key is what marks the slot as free.
  if (auto slot = FindOffer(key, expiry)) Write(*slot, "", 0, "");
}
