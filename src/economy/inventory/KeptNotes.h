// What a service must not forget, kept with the player's items: here and at the inventory service.
//
//   Inventory::KeptNotes<std::vector<Letter>> m_letters{inventory, "prize_letters", "letters"};   // an item, its trait
//   auto letters = m_letters.Read();   // makes no item: most players never have such notes
#pragma once
#include "core/DictionaryExtensions.h"
#include "core/JSONHelper.h"
#include "economy/inventory/InventoryController.h"

namespace Inventory {

template <class Notes>
struct KeptNotes {
  InventoryController& inventory;
  const char* const item;
  const char* const trait;

  Notes Read() const {
    const auto stored = inventory.GetBaseItemFromReference(item);
    return stored ? JSONHelper::Parse<Notes>(DictionaryExtensions::TextForm(stored->GetViewModelValue(trait)))
                  : Notes();
  }
  void Write(const Notes& notes) const {
    if (auto stored = inventory.GetItem(item)) stored->SetItemTrait(trait, engine::ToJson(notes));
  }
  bool IsSent() const { return !inventory.itemIsDirty(item); }
  // Whether another device would find them, should it take over. Before that nothing leaves that they speak of.
  bool IsSafe() const { return inventory.HasServiceAnswered() && IsSent(); }
};

}  // namespace Inventory
