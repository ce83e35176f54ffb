// Items for things that come and go, such as the goals of this week: a fixed number of references, "goal_0", "goal_1"
// and so on, of which some are in use. Only the running game knows which. An owner that starts anew looks through
// GetAll(), claims what is still good and empties the rest.
#pragma once
#include "economy/inventory/InventoryController.h"

template <class T>
class InventoryItemPool {
 public:
  InventoryItemPool(const std::string& baseName, int maxSize, Inventory::InventoryController* inventoryController)
      : m_inventoryController(inventoryController) {
    for (int i = 0; i < maxSize; ++i) m_itemStates[baseName + "_" + std::to_string(i)] = false;
  }

  // The first free one; none when all are in use.
  std::shared_ptr<T> Get() {
    for (auto& [reference, isInUse] : m_itemStates)
      if (!isInUse) return Claim(reference);
    return nullptr;
  }
  std::shared_ptr<T> Claim(const std::string& itemReference) {
    bool* isInUse = m_itemStates.Find(itemReference);
    if (!isInUse || std::exchange(*isInUse, true)) return nullptr;
    return m_inventoryController->template GetItem<T>(itemReference);
  }
  std::vector<std::shared_ptr<T>> GetAll() const {
    std::vector<std::shared_ptr<T>> items;
    for (auto& [reference, isInUse] : m_itemStates)
      items.push_back(m_inventoryController->template GetItem<T>(reference));
    return items;
  }
  void Return(const T& item) {
    if (bool* isInUse = m_itemStates.Find(item.GetReference())) *isInUse = false;
  }

 private:
  engine::OrderedMap<std::string, bool> m_itemStates;  // whether it is in use
  Inventory::InventoryController* const m_inventoryController;
};
