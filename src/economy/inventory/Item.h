// What features hold: a typed view of one stored item. Each feature derives a class that names its traits.
//
//   class DailyGift : public Item {
//    public:
//     int Streak() const { return GetTraitInt("streak", 0); }
//     void SetStreak(int days) { SetItemTrait("streak", days); }
//   };
//   auto gift = inventory->GetItem<DailyGift>("daily_gift");   // none while the inventory isn't ready
//
// Asking for an item makes it, so only ask for what the player shall have. Whoever holds on to one always sees what the
// store has; once the item is deleted, or another player signs in, writing to it changes nothing that is kept.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "economy/inventory/BaseInventoryItem.h"
#include "engine/base/Living.h"

namespace Inventory {
class InventoryController;
}

class Item {
 public:
  virtual ~Item() = default;
  void SetItemReference(std::shared_ptr<Inventory::BaseInventoryItem> inventoryItem,
                        Inventory::InventoryController* inventoryController);

  const std::string& GetReference() const { return Stored().m_reference; }
  int Quantity() const { return Stored().Quantity(); }

  // Whole numbers, real numbers, booleans and texts alike.
  void SetItemTrait(const std::string& key, engine::JsonValue value);
  // The item goes a week after this time. It never goes earlier than was once said.
  void SetItemExpiration(int expirationUTCTime);

  engine::JsonValue GetViewModelValue(std::string_view key) const { return Stored().GetViewModelValue(key); }
  std::string GetTraitString(std::string_view key, std::string_view fallback = "") const;
  int GetTraitInt(std::string_view key, int fallback = 0) const { return Stored().GetTraitInt(key, fallback); }
  float GetTraitFloat(std::string_view key, float fallback = 0) const { return Stored().GetTraitFloat(key, fallback); }
  double GetTraitDouble(std::string_view key, double fallback = 0) const;
  bool GetTraitBool(std::string_view traitName) const { return Stored().GetTraitBool(traitName); }

  virtual std::string GetItemType() const;
  std::string GetLegacyCatagory() const { return GetTraitString("category"); }  // what an older inventory sorted by
  virtual std::string ItemSpritePath() const { return ""; }

 private:
  const Inventory::BaseInventoryItem& Stored() const;
  std::shared_ptr<Inventory::BaseInventoryItem> m_inventoryItem;
  engine::Handle<Inventory::InventoryController> m_inventoryController;
};

// The base of this game's own items.
class LMInventoryItem : public Item {
 public:
  static constexpr const char* mc_sItemType = "InventoryItem";
  // Subclasses name the traits they own and leave the others to this.
  virtual bool ValidateTrait(std::string_view /*name*/, const engine::JsonValue& /*value*/) const { return true; }
};
