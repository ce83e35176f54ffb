#include "screens/offers/SimpleDynamicOfferPopup.h"

#include <fmt/format.h>

#include "core/CasualGame.h"
#include "economy/items/ItemController.h"
#include "store/purchases/VexoPaymentProvider.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"

COMPONENT_FIELDS(SimpleDynamicOfferPopup, m_productContainer, m_productTemplate, m_separatorTemplate, m_backgroundImage,
                 m_titleText, m_descriptionText, m_badgeObject, m_badgeTextTop, m_badgeTextBottom, m_priceText)

void SimpleDynamicOfferPopup::OnReadyToShowSale(engine::Sprite background) {
  if (background) {
    m_backgroundImage->SetSprite(std::move(background));
    m_backgroundImage->SetColor({});
  }
  SetupView();
  Show();
}

void SimpleDynamicOfferPopup::SetupView() {
  bool isFirst = true;
  for (auto& line : m_sale->GetPurchaseItems()) {
    const auto reward = line->GetVisualizedReward();
    if (!reward || !line->GetItem(*reward)->IsVisible()) continue;  // points that come with every purchase
    if (!std::exchange(isFirst, false)) engine::Object::Copy(*m_separatorTemplate, m_productContainer.Get());
    engine::Object::Copy(*m_productTemplate, m_productContainer.Get())
        ->Get<PurchaseItemView>()
        ->Initialize(*line, *reward, m_imageCacher);
  }
  auto& data = m_dynamicOfferSet->GetData();
  m_titleText->SetText(data.title, true);
  m_descriptionText->SetText(data.description, true);
  m_descriptionText->GetObject().SetActive(!data.description.empty());
  m_badgeObject->SetActive(m_sale->ShowsBadge());
  m_badgeTextTop->SetText(m_sale->BadgeTextTop(), true);
  m_badgeTextBottom->SetText(m_sale->BadgeTextBottom(), true);
  m_priceText->ShowWords(GetPriceText());
  UpdateTimerText();
}

std::string SimpleDynamicOfferPopup::GetPriceText() const {
  const auto game = CasualGame::Get();
  if (m_sale->IsVirtualPurchase()) {
    const std::string& name = game->m_items->Get(m_sale->GetVirtualCurrency())->GetName(m_sale->GetVirtualCost());
    return TextHelper::AddThousandsSeperators(m_sale->GetVirtualCost()) + " " + Translate(name);
  }
  if (!m_sale->IsIAPPurchase()) return Translate("Free");
  auto& product = *m_sale->GetIAPProduct();
  return game->m_paymentProvider->GetProduct(product.vendorID)
             ? game->m_paymentProvider->GetFormattedPrice(product.vendorID)
             : fmt::format("{:.2f} {}", product.currencyCost, product.currencyCode);
}
