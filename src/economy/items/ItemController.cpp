#include "economy/items/ItemController.h"

std::shared_ptr<const ItemView> ItemController::ViewOf(std::shared_ptr<const RDItem> record) const {
  auto* depot = m_dataStoreController->GetBaseStoreData().GetDepotController(record->depot);
  return std::make_shared<ItemView>(std::move(record), dynamic_cast<IRuntimeItemController*>(depot));
}

std::shared_ptr<const ItemView> ItemController::Get(const std::string& reference) {
  if (auto known = m_items.find(reference); known != m_items.end()) return known->second;
  auto table = m_dataStoreController->GetBaseStoreData().CasualItems();
  if (auto record = table ? table->Get(reference) : nullptr) return m_items[reference] = ViewOf(std::move(record));
  auto fallback = table ? table->Get(GetFallbackReference(reference)) : nullptr;
  // Before the tables are there, an item has neither name nor picture, and nothing is remembered.
  if (!fallback) return std::make_shared<ItemView>(std::make_shared<RDItem>(), nullptr, reference);
  return m_items[reference] = std::make_shared<ItemView>(std::move(fallback), nullptr, reference);
}

std::vector<std::shared_ptr<const ItemView>> ItemController::GetAll(const std::string& depotName) const {
  std::vector<std::shared_ptr<const ItemView>> views;
  if (auto table = m_dataStoreController->GetBaseStoreData().CasualItems())
    for (auto& record : table->GetDocuments())
      if (depotName.empty() || record->depot == depotName) views.push_back(ViewOf(record));
  return views;
}
