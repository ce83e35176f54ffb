// An older kind of offer: products that are sold together for real money, to some players.
#pragma once
#include <functional>
#include <vector>

#include "economy/items/ItemView.h"
#include "economy/player/UserSegments.h"
#include "refdata/records/StoreRecords.h"
#include "refdata/records/VexoPaymentProduct.h"
#include "store/sales/Products.h"

// What sales need of whoever talks to the platform's store. Until it is there, no price is known and purchases fail.
struct SalePayments {
  // The product is none when the purchase was refused before it began.
  using OnComplete = std::function<void(VexoPurchaseResult result, const VexoPaymentProduct* product,
                                        std::vector<FinalizedReward> rewards)>;
  std::function<std::string(const std::string& vendorID)> GetFormattedPrice;  // in the player's own currency, or "N/A"
  std::function<void(const std::string& vendorID, VexoPurchasePayload payload, OnComplete onComplete)> Purchase;

  static SalePayments At(CasualGame& game);  // at its store
};

class LMSaleItem {
 public:
  enum class DisplayText { DescriptionLong, BadgeTop, BadgeBottom, Price };
  using Segments = std::vector<std::shared_ptr<UserSegment>>;
  LMSaleItem(CasualGame& game, std::shared_ptr<const RDSaleItem> record, std::shared_ptr<const RDIAPProduct> iapProduct,
             std::vector<Product> products, Segments userSegments, const SalePayments& payments)
      : m_game(game),
        m_saleData(std::move(record)),
        m_iapProduct(std::move(iapProduct)),
        m_products(std::move(products)),
        m_userSegments(std::move(userSegments)),
        m_payments(payments) {}

  const std::string& Reference() const { return m_saleData->reference; }
  float Price() const { return m_iapProduct->currencyCost; }
  const std::string& Currency() const { return m_iapProduct->currencyCode; }
  const std::string& VendorProductID() const { return m_iapProduct->vendorID; }
  int GetPrefabType() const { return m_saleData->bingoPrefabType; }
  bool ShowsBadge() const { return m_saleData->showsBadge; }
  const std::string& GetBackgroundImageSourcePath() const { return m_saleData->backgroundImageSourcePath; }
  RDSaleItem::ImageSourceType GetBackgroundImageSourceType() const { return m_saleData->backgroundImageSourceType; }

  bool CanShowUser(UserProfiler& profiler) const;  // the player belongs to all of its segments
  const std::vector<Product>& GetProducts() const { return m_products; }
  std::vector<std::string> GetImageURLs() const;  // all that must be fetched to show it
  std::string GetDisplayText(DisplayText which) const;
  std::string GetFormattedPriceText() const;

  // What a purchase grants now, by item; ranges are drawn anew on every call.
  engine::OrderedMap<std::string, int> GetItems() const;
  VexoPurchasePayload GetCustomPayload() const { return {.items = GetItems(), .reference = Reference()}; }
  using OnPurchased = std::function<void(VexoPurchaseResult result, std::vector<FinalizedReward> rewards)>;
  void Purchase(OnPurchased onComplete) const;

 private:
  void LogPurchaseState(VexoPurchaseResult result, const std::optional<std::string>& customPayload) const;

  CasualGame& m_game;
  std::shared_ptr<const RDSaleItem> m_saleData;
  std::shared_ptr<const RDIAPProduct> m_iapProduct;
  std::vector<Product> m_products;
  Segments m_userSegments;
  SalePayments m_payments;
};
