// How much of one item each price buys.
#pragma once
#include <optional>

#include "refdata/DepotController.h"
#include "refdata/records/StoreRecords.h"

class PriceSet {
 public:
  struct PriceSetItem {
    std::string m_itemName;
    int m_quantity = 0;
  };
  explicit PriceSet(std::shared_ptr<const RDPriceSet> record) : m_priceSet(std::move(record)) {}
  std::optional<PriceSetItem> GetItem(const RDIAPProduct& iapProduct) const;  // none when that price buys none

 private:
  std::shared_ptr<const RDPriceSet> m_priceSet;
};

class PriceSets : public DepotController {
 public:
  explicit PriceSets(CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDPriceSet>) {}
  std::optional<PriceSet> Get(const std::string& reference) const;
};
