/*
 * Builds the popup for one sale and holds it back until its pictures are there. DownloadAndShow
 * chooses the prefab, hands the popup its sale, lets SetupView fill it, then requests the pictures
 * and shows the popup when the last has come. After that the timer, the views and the purchase are
 * passed on to the DynamicSaleItem, which must be set before SetupView because UpdateTimerText
 * reads it.
 */
#include "spare/sales/DynamicSalePopup.h"

#include "analytics/CasualTallix.h"
#include "analytics/records/StoreRecords.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "economy/items/ItemController.h"
#include "screens/base/LMCasualViewController.h"
#include "spare/sales/LTOSets.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(ProductViewItem, itemImage, m_quantityText, m_itemNameText, m_badgeObject, m_badgeTextTop,
                 m_badgeTextBottom)
COMPONENT_FIELDS(DynamicSalePopup, m_productContainer, m_productTemplate, m_separatorTemplate, m_backgroundImage,
                 m_descriptionText, m_badgeObject, m_badgeTextTop, m_badgeTextBottom, m_priceText)

// From the network, or from the game's art.
static void ShowPicture(engine::Handle<engine::Image> image, const std::string& path, VexoImageCacher* network) {
  // Two arguments call another function of this name, which takes the path as the game's own art.
  if (!network) return ShowPicture(image, path);
  network->DownloadImage(path, engine::Bind(image.Get(), [image](bool success, engine::Sprite sprite) {
                           if (!success) return;
                           image->SetSprite(std::move(sprite));
                           image->SetColor({});
                         }));
}

void ProductViewItem::Initialize(const Product& product, VexoImageCacher& imageCacher) {
  const int quantity = product.GetPurchaseScaledQuantity();
  m_quantityText->ShowNumber(quantity);
  // Without a reward to show, the name keeps the text it had.
  if (const auto reward = product.GetVisualizedReward())
    m_itemNameText->SetText(CasualGame::Get()->m_items->Get(reward->ItemName)->GetName(quantity), true);
  m_badgeObject->SetActive(product.ShowsBadge());
  m_badgeTextTop->SetText(product.GetDisplayText(Product::DisplayText::BadgeTop), true);
  m_badgeTextBottom->SetText(product.GetDisplayText(Product::DisplayText::BadgeBottom), true);
  ShowPicture(itemImage, product.GetImagePath(), product.IsURLImage() ? &imageCacher : nullptr);
}

bool DynamicSalePopup::DownloadAndShow(LMCasualViewController& screen, const SalePtr& item, Done onShown) {
  constexpr int kSimple = 1;
  const auto sale = item->GetSaleItem();
  const auto chain = item->m_parentLTOset.lock();
  // A prefab type other than kSimple has no popup of its own, and the sale is shown only if its
  // chain names a prefab, which wins in either case.
  std::string path = sale && sale->GetPrefabType() == kSimple ? "SimpleSalesPopup" : "";
  if (chain && !chain->m_ltoSetData->prefabPath.empty()) path = chain->m_ltoSetData->prefabPath;
  auto* popup = sale && !path.empty() ? Create<DynamicSalePopup>(path, &screen, &screen.GetObject()) : nullptr;
  if (!popup) return false;
  popup->m_dynamicSaleItem = item;
  // The copy of the sale keeps price and items for the log even after the record is gone and
  // GetSaleItem gives nothing.
  popup->m_logAction = [item, sale = *sale](auto& action, auto& purchaseResult) {
    CasualGame::Get()->m_tallixController->LogGenericEvent(
        "limited_offer", action,
        LMLogLTOAction(item->m_dynamicSaleItemData->reference, purchaseResult, sale.Price(),
                       VexoMath::ToInt(item->GetSaleDuration().TotalSeconds()), sale.GetItems()));
  };
  popup->SetupView(*sale);

  auto show = [popup, onShown = std::move(onShown)] {
    popup->Show();
    if (onShown) onShown();
  };
  const auto pictures = sale->GetImageURLs();
  // Set before the first request, since a callback that ran at once would otherwise count down
  // from zero.
  popup->m_imageRequestsInProgress = pictures.size();
  // These callbacks only count, as with three pictures from 3 to 0; the sprites are set by the
  // requests that SetupView made.
  auto onPicture = engine::Bind(popup, [popup, show](bool success, const engine::Sprite&) {
    if (!success) return popup->GetObject().Destroy();
    if (--popup->m_imageRequestsInProgress == 0) show();
  });
  for (auto& url : pictures) popup->m_imageCacher.DownloadImage(url, onPicture);
  // No picture means no callback, so the popup has to be shown here.
  if (pictures.empty()) show();
  return true;
}

void DynamicSalePopup::SetupView(const LMSaleItem& sale) {
  using Text = LMSaleItem::DisplayText;
  using Source = RDSaleItem::ImageSourceType;
  auto& products = sale.GetProducts();
  for (auto& product : products) {
    // Compares addresses to put separators only between products: three products get two. It needs
    // the loop to run by reference.
    if (&product != &products.front()) engine::Object::Copy(*m_separatorTemplate, m_productContainer.Get());
    engine::Object::Copy(*m_productTemplate, m_productContainer.Get())
        ->Get<ProductViewItem>()
        ->Initialize(product, m_imageCacher);
  }
  if (sale.GetBackgroundImageSourceType() != Source::None)
    ShowPicture(m_backgroundImage, sale.GetBackgroundImageSourcePath(),
                sale.GetBackgroundImageSourceType() == Source::URL ? &m_imageCacher : nullptr);
  m_descriptionText->SetText(sale.GetDisplayText(Text::DescriptionLong), true);
  m_badgeObject->SetActive(sale.ShowsBadge());
  m_badgeTextTop->SetText(sale.GetDisplayText(Text::BadgeTop), true);
  m_badgeTextBottom->SetText(sale.GetDisplayText(Text::BadgeBottom), true);
  m_priceText->ShowWords(sale.GetDisplayText(Text::Price));
  UpdateTimerText();
}

void DynamicSalePopup::UpdateTimerText() {
  const bool showsTimer = m_dynamicSaleItem->ShowsTimer();
  // Empty words wipe the texts of a sale without a duration.
  m_timerTextTop->ShowWords(showsTimer ? m_dynamicSaleItem->GetTimerDescription() : "");
  m_timerTextBottom->ShowWords(showsTimer ? m_dynamicSaleItem->GetTimeRemainingString() : "");
}

void DynamicSalePopup::Purchase(OnPurchased onComplete) {
  m_dynamicSaleItem->Purchase([onComplete](VexoPurchaseResult result, auto) { onComplete(result); });
}
