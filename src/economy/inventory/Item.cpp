/*
 * Binds a typed item to its stored record and to the controller that writes its traits. Reads go
 * to the record through Stored(), changes through the controller. SetItemReference must come
 * first: without a record, reads throw std::logic_error.
 */
#include "economy/inventory/Item.h"

#include "core/VexoMath.h"
#include "economy/inventory/InventoryController.h"

using Inventory::BaseInventoryItem;
using Traits = BaseInventoryItem::ReservedItemTraits;

void Item::SetItemReference(std::shared_ptr<BaseInventoryItem> inventoryItem,
                            Inventory::InventoryController* inventoryController) {
  m_inventoryItem = std::move(inventoryItem);
  m_inventoryController = inventoryController;
}

const BaseInventoryItem& Item::Stored() const {
  if (!m_inventoryItem) throw std::logic_error("this item was not taken from the inventory");
  return *m_inventoryItem;
}

void Item::SetItemTrait(const std::string& key, engine::JsonValue value) {
  m_inventoryController->SetItemTrait(m_inventoryItem, key, std::move(value));
}

void Item::SetItemExpiration(int expirationUTCTime) {
  constexpr std::int64_t kWeek = 604800;
  if (expirationUTCTime < Stored().ExpirationTime()) return;
  // kWeek is 64 bits wide, so the sum can't overflow: 2147483647 + 604800 reaches ToInt as
  // 2148088447.
  SetItemTrait(Traits::mc_sExpiration, VexoMath::ToInt(expirationUTCTime + kWeek));
}

std::string Item::GetTraitString(std::string_view key, std::string_view fallback) const {
  return Stored().GetTraitString(key, fallback);
}
double Item::GetTraitDouble(std::string_view key, double fallback) const {
  return Stored().GetTraitDouble(key, fallback);
}
std::string Item::GetItemType() const {
  // The older trait serves as fallback; its temporary string lives until the whole expression
  // ends, so the view on it stays valid.
  return GetTraitString(Traits::mc_sItemType, GetTraitString(Traits::mc_sItemTypeDeprecated));
}
