// Offers a sale of the older kind: what it holds, for how much, and for how long.
#pragma once
#include "engine/draw/Image.h"
#include "screens/offers/BaseDynamicSalePopup.h"
#include "spare/sales/DynamicSaleItem.h"

class ProductViewItem : public engine::Component {
  COMPONENT(ProductViewItem, engine::Component)
 public:
  void Initialize(const Product& product, VexoImageCacher& imageCacher);

 private:
  engine::Linked<engine::Image> itemImage;
  engine::Linked<LMText> m_quantityText, m_itemNameText;
  engine::Linked<engine::Object> m_badgeObject;
  engine::Linked<LMText> m_badgeTextTop, m_badgeTextBottom;
};

class DynamicSalePopup : public BaseDynamicSalePopup {
  COMPONENT(DynamicSalePopup, BaseDynamicSalePopup)
 public:
  using SalePtr = std::shared_ptr<DynamicSaleItem>;
  // It comes into sight with the last of its pictures, and not at all when one can't be had. False without a popup.
  static bool DownloadAndShow(LMCasualViewController& screen, const SalePtr& item, Done onShown);

 protected:
  bool IsOnSale() const override { return m_dynamicSaleItem->IsVisible(); }
  void RecordView() override { m_dynamicSaleItem->RecordView(); }
  void UpdateTimerText() override;
  void Purchase(OnPurchased onComplete) override;

 private:
  void SetupView(const LMSaleItem& sale);

  engine::Linked<engine::Object> m_productContainer;
  engine::Template m_productTemplate, m_separatorTemplate;
  engine::Linked<engine::Image> m_backgroundImage;
  engine::Linked<LMText> m_descriptionText;
  engine::Linked<engine::Object> m_badgeObject;
  engine::Linked<LMText> m_badgeTextTop, m_badgeTextBottom, m_priceText;
  SalePtr m_dynamicSaleItem;
  std::size_t m_imageRequestsInProgress = 0;
};
