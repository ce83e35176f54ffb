#pragma once
#include "economy/inventory/Item.h"

// The pieces of a dauber in the player's inventory.
class DauberItem : public LMInventoryItem {
 public:
  static constexpr const char* mc_sItemType = "DauberItem";
  static constexpr const char* mc_sCollectedIn = "collected_in";

  std::string CollectedIn() const { return GetTraitString(mc_sCollectedIn); }  // the event, with its iteration
  void SetCollectedIn(const std::string& collectedIn) { SetItemTrait(mc_sCollectedIn, collectedIn); }
  bool ValidateTrait(std::string_view name, const engine::JsonValue& value) const override {
    return name == mc_sCollectedIn || LMInventoryItem::ValidateTrait(name, value);
  }
};
