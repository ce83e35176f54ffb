/*
 * Turns item records into views. Get remembers a view by reference and tries the item's own
 * record, then the fallback's, then an empty one, so it never returns null. GetAll makes new views
 * at each call and adds no fallbacks.
 */
#include "economy/items/ItemController.h"

std::shared_ptr<const ItemView> ItemController::ViewOf(std::shared_ptr<const RDItem> record) const {
  auto* depot = Data().GetDepotController(record->depot);
  // The cast gives null when the depot is no IRuntimeItemController; the view then makes a plain
  // RuntimeItem itself.
  return std::make_shared<ItemView>(std::move(record), dynamic_cast<IRuntimeItemController*>(depot));
}

std::shared_ptr<const ItemView> ItemController::Get(const std::string& reference) {
  auto view = m_items.Get(reference, [&]() -> std::shared_ptr<const ItemView> {
    auto table = Data().CasualItems();
    if (auto record = table ? table->Get(reference) : nullptr) return ViewOf(std::move(record));
    auto fallback = table ? table->Get(GetFallbackReference(reference)) : nullptr;
    // Passing the reference on makes the view report the item asked for, not "fallback", so that
    // one is granted.
    return fallback ? std::make_shared<ItemView>(std::move(fallback), nullptr, reference) : nullptr;
  });
  // Before the tables are there, an item has neither name nor picture, and nothing is remembered.
  return view ? view : std::make_shared<ItemView>(std::make_shared<RDItem>(), nullptr, reference);
}

std::vector<std::shared_ptr<const ItemView>> ItemController::GetAll(const std::string& depotName) const {
  std::vector<std::shared_ptr<const ItemView>> views;
  if (auto table = Data().CasualItems())
    for (auto& record : table->GetDocuments())
      if (depotName.empty() || record->depot == depotName) views.push_back(ViewOf(record));
  return views;
}
