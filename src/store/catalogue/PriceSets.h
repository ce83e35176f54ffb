// How much of one item each price buys.
#pragma once
#include <optional>

#include "economy/items/RewardTables.h"
#include "refdata/DepotController.h"
#include "refdata/records/StoreRecords.h"

class PriceSet {
 public:
  struct PriceSetItem {
    std::string m_itemName;
    int m_quantity = 0;
  };
  PriceSet(std::shared_ptr<const RDPriceSet> record, ScaleSet byLevel)
      : m_priceSet(std::move(record)), m_byLevel(std::move(byLevel)) {}
  // What a player of that level gets; none when that price buys none.
  std::optional<PriceSetItem> GetItem(const RDIAPProduct& iapProduct, int level) const;
  const ScaleSet& GetScales() const { return m_byLevel; }

 private:
  std::shared_ptr<const RDPriceSet> m_priceSet;
  ScaleSet m_byLevel;
};

class PriceSets : public DepotController {
 public:
  PriceSets(CasualDataStoreController* dataStoreController, const ScaleSets* scaleSets)
      : DepotController(dataStoreController, kRecordName<RDPriceSet>), m_scaleSets(scaleSets) {}
  std::optional<PriceSet> Get(const std::string& reference) const;

 private:
  const ScaleSets* const m_scaleSets;
};
