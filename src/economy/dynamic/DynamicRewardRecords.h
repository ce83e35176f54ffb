// What was promised: the same offer gives the same prize until it ends, also on another device. Up to a hundred
// promises are traits of one item.
#pragma once
#include <functional>
#include <optional>
#include <set>
#include <string>

#include "economy/inventory/Item.h"
#include "engine/base/OrderedMap.h"

using ItemQuantities = engine::OrderedMap<std::string, int>;  // in the order in which they were drawn

class DynamicRewardRecordHolder : public Item {
 public:
  static constexpr int MAX_RECORDS = 100;

  // All take the present time and the offer's end in Unix seconds. An offer without a key or in the past has nothing.
  bool ReserveRewards(const ItemQuantities& rewards, const std::string& key, int expiry, int now);  // false: all full
  std::optional<ItemQuantities> GetRewards(const std::string& key, int expiry, int now) const;
  std::set<std::string> GetReservedItems(int now) const;
  void ClearRecord(const std::string& key, int expiry, int now);

 private:
  // The slot's number and what it holds: "7_key", "7_expiry", "7_payload".
  std::string Key(int slot) const { return GetTraitString(std::to_string(slot) + "_key"); }
  int Expiry(int slot) const { return GetTraitInt(std::to_string(slot) + "_expiry"); }
  std::optional<ItemQuantities> Payload(int slot) const;
  void Write(int slot, const std::string& key, int expiry, const std::string& payload);
  std::optional<int> Find(const std::function<bool(int slot)>& matches) const;
  std::optional<int> FindOffer(const std::string& key, int expiry) const;
};
