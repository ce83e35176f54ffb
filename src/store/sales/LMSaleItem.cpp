/*
 * Works out what a sale shows, such as its texts, price, images and items, and starts its
 * purchase. Price and payment go through the two functions in SalePayments, which At connects to
 * the game's payment provider; either may be unset, and the sale then uses its own price or
 * reports a failed purchase. Purchase logs the start, and its callback logs the result before it
 * tells the caller.
 */
#include "store/sales/LMSaleItem.h"

#include <algorithm>
#include <fmt/format.h>

#include "analytics/CasualTallix.h"
#include "analytics/records/StoreRecords.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "store/purchases/VexoPaymentProvider.h"

// Both functions keep a reference to the game, which therefore has to outlive them. The provider
// is looked up with each call, so one that is replaced later is used from then on.
SalePayments SalePayments::At(CasualGame& game) {
  return {.GetFormattedPrice = [&game](auto& vendorID) { return game.m_paymentProvider->GetFormattedPrice(vendorID); },
          .Purchase =
              [&game](auto& vendorID, auto payload, auto onComplete) {
                game.m_paymentProvider->Purchase(vendorID, std::move(payload), std::move(onComplete));
              }};
}

// The player has to belong to all segments; a sale without segments is shown to everyone.
bool LMSaleItem::CanShowUser(UserProfiler& profiler) const {
  return std::all_of(m_userSegments.begin(), m_userSegments.end(),
                     [&](auto& segment) { return segment->Evaluates(profiler); });
}

std::vector<std::string> LMSaleItem::GetImageURLs() const {
  std::vector<std::string> urls;
  if (GetBackgroundImageSourceType() == RDSaleItem::ImageSourceType::URL && !GetBackgroundImageSourcePath().empty())
    urls.push_back(GetBackgroundImageSourcePath());
  for (auto& product : m_products)
    for (auto& url : product.GetImageURLs()) urls.push_back(url);
  return urls;
}

std::string LMSaleItem::GetDisplayText(DisplayText which) const {
  switch (which) {
    case DisplayText::DescriptionLong:
      return m_saleData->descriptionLongFormatString;
    case DisplayText::BadgeTop:
      return m_saleData->badgeTextTopFormatString;
    case DisplayText::BadgeBottom:
      return m_saleData->badgeTextBottomFormatString;
    case DisplayText::Price:
      return GetFormattedPriceText();
  }
  return "";
}

std::string LMSaleItem::GetFormattedPriceText() const {
  const std::string local = m_payments.GetFormattedPrice ? m_payments.GetFormattedPrice(VendorProductID()) : "";
  // An unset function, an empty text and "N/A" all lead to the sale's own price with two decimals:
  // 4.5 in USD becomes "4.50 USD".
  return local.empty() || local == "N/A" ? fmt::format("{:.2f} {}", Price(), Currency()) : local;
}

engine::OrderedMap<std::string, int> LMSaleItem::GetItems() const {
  engine::OrderedMap<std::string, int> items;
  for (auto& product : m_products) {
    if (!product.GetRewards()) continue;
    // Rewards are filtered by what the game can award, and entered with the scaled quantity of
    // their product.
    for (auto& reward : product.GetRewards()->GetRewards([this](auto& item) { return m_game.CanAwardItem(item); }))
      VexoMath::AddTo(items, reward.ItemName, product.GetPurchaseScaledQuantity());
  }
  return items;
}

void LMSaleItem::Purchase(OnPurchased onComplete) const {
  auto payload = GetCustomPayload();
  // Has to come before the payload is moved away below.
  LogPurchaseState(VexoPurchaseResult::Started, payload.ToJSON());
  // The answer may come when nobody holds this sale any more.
  auto finish = [sale = *this, onComplete = std::move(onComplete)](VexoPurchaseResult result,
                                                                   const VexoPaymentProduct* product,
                                                                   std::vector<FinalizedReward> rewards) {
    // A purchase refused before it began comes without a product, and is logged without a payload.
    const bool hasPayload = product && product->m_customPayload;
    sale.LogPurchaseState(result, hasPayload ? std::optional(product->m_customPayload->ToJSON()) : std::nullopt);
    if (onComplete) onComplete(result, std::move(rewards));
  };
  // Goes through finish too, so that the logged start gets its end and the caller an answer.
  if (!m_payments.Purchase) return finish(VexoPurchaseResult::Failed, nullptr, {});
  m_payments.Purchase(VendorProductID(), std::move(payload), std::move(finish));
}

void LMSaleItem::LogPurchaseState(VexoPurchaseResult result, const std::optional<std::string>& customPayload) const {
  // Anything but Started counts as complete, even InProgress; the record carries the result that
  // tells them apart.
  m_game.m_tallixController->LogGenericEvent(
      "sale_item", result == VexoPurchaseResult::Started ? "purchase_start" : "purchase_complete",
      LMLogPurchaseState(Reference(), m_saleData->price, customPayload, result));
}
