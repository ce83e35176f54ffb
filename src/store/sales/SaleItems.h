#pragma once
#include "store/sales/LMSaleItem.h"

// Sales of the older kind. They exist only while their feature is on.
class SaleItems : public LMDepotController<RDSaleItem> {
 public:
  SaleItems(CasualGame& game, LMDataStoreController* dataStoreController, const Products* products)
      : LMDepotController(dataStoreController), m_game(game), m_products(products) {}

  // None also when the sale names a segment or a price that doesn't exist.
  std::optional<LMSaleItem> Get(const std::string& reference) const;

  SalePayments m_payments;  // set by whoever talks to the platform's store

 private:
  CasualGame& m_game;
  const Products* const m_products;
};
