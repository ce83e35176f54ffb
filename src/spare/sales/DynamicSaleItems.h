// Offers of an older kind: which of them the player may see at a place in the game. This game's own are in
// events/offers.
#pragma once
#include "refdata/LMDepotController.h"
#include "spare/sales/DynamicSaleItem.h"

class LTOSets;

class DynamicSaleItems : public LMDepotController<RDDynamicSaleItem> {
 public:
  using SalePtr = std::shared_ptr<DynamicSaleItem>;
  // Shows one in a popup, and tells when that is in sight. False when it has none.
  using ShowSale = std::function<bool(const SalePtr& sale, std::function<void()> onShown)>;
  DynamicSaleItems(CasualGame& game, LMDataStoreController* dataStoreController, const SaleItems& saleItems,
                   ShowSale showSale)
      : LMDepotController(dataStoreController),
        m_game(game),
        m_saleItemsController(saleItems),
        m_showSale(std::move(showSale)) {}
  LTOSets* m_ltoSetController = nullptr;

  SalePtr Get(const std::string& reference) const;  // none unless all is there that its record names
  std::vector<SalePtr> GetSalesForSurfacePoint(int point) const;
  void ShowSalesAtSurfacePoint(int point);  // one popup at most, and none within three minutes after another

 private:
  CasualGame& m_game;
  const SaleItems& m_saleItemsController;
  const ShowSale m_showSale;
  engine::DateTime m_lastSalePopup;
};
