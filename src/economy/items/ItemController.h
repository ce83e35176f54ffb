// The definitions of all items. Every item has one: what has no record of its own looks like the item "fallback".
#pragma once
#include <vector>

#include "economy/items/ItemView.h"
#include "refdata/DepotController.h"

class ItemController : public DepotController {
 public:
  explicit ItemController(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDItem>) {}

  // The same view for as long as the game runs, also when newer data comes.
  std::shared_ptr<const ItemView> Get(const std::string& reference);
  // Of the items whose records belong to that class; of all, when none is named.
  std::vector<std::shared_ptr<const ItemView>> GetAll(const std::string& depotName = "") const;
  virtual std::string GetFallbackReference(const std::string& /*reference*/) { return "fallback"; }

 private:
  std::shared_ptr<const ItemView> ViewOf(std::shared_ptr<const RDItem> record) const;
  Kept<const ItemView, ForGood> m_items;
};
