#pragma once
#include "store/offers/Sale.h"

// Sales that stand in a table of their own, each at one price.
class Sales_Legacy2019 : public DepotController {
 public:
  Sales_Legacy2019(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDSale>), m_game(game) {}
  // The bonus comes on top, and first. Whoever asks for a sale first decides on it. None also for a sale that names a
  // price or a line that doesn't exist.
  std::shared_ptr<const Sale> Get(const std::string& reference, const std::string& bonusItem);

 private:
  CasualGame& m_game;
  Kept<const Sale, ForGood> m_cachedSales;
};
