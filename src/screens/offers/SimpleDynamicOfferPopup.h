#pragma once
#include "screens/offers/DynamicOfferPopup.h"
#include "screens/offers/PurchaseItemView.h"

// An offer in plain words: what it gives, side by side, what it costs, and how long it stands.
class SimpleDynamicOfferPopup : public DynamicOfferPopup {
  COMPONENT(SimpleDynamicOfferPopup, DynamicOfferPopup)
 protected:
  void OnReadyToShowSale(engine::Sprite background) override;

 private:
  void SetupView();
  std::string GetPriceText() const;

  engine::Linked<engine::Object> m_productContainer;
  engine::Template m_productTemplate, m_separatorTemplate;
  engine::Linked<engine::Image> m_backgroundImage;
  engine::Linked<LMText> m_titleText, m_descriptionText;
  engine::Linked<engine::Object> m_badgeObject;
  engine::Linked<LMText> m_badgeTextTop, m_badgeTextBottom, m_priceText;
};
