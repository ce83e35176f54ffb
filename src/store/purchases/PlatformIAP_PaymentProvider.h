// The purchase flow over the store of the phone's system. A purchase is confirmed to the store only when the service
// has judged its receipt; until then the store keeps it and delivers it again, and nothing that was paid is lost.
#pragma once
#include <memory>

#include "store/purchases/PlatformStore.h"
#include "store/purchases/VexoPaymentProvider.h"

class PlatformIAP_PaymentProvider : public VexoPaymentProvider, private PlatformStore::Listener {
 public:
  PlatformIAP_PaymentProvider(Services services, std::unique_ptr<PlatformStore> store, VexoPurchasePlatform platform)
      : VexoPaymentProvider(std::move(services)), m_store(std::move(store)), m_platform(platform) {}
  // In the player's own currency, as long as the store knows every product.
  std::string GetFormattedPrice(const std::string& vendorID) const override;
  bool IsIAPInitialized() const override { return VexoPaymentProvider::IsIAPInitialized() && m_isStoreReady; }
  void ResetSystem() override;

 protected:
  void InitializeIAPs(const Products& products) override;
  bool PurchaseInternal(VexoPaymentProduct& product) override;
  void OnPurchaseValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product,
                           const std::string& sourceSink) override;
  Products GetUnvalidatedPurchases(const engine::JsonValue& records) override;
  void OnRetryValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product) override;
  engine::JsonValue GetLogData() const override { return m_storePurchaseLogData; }

 private:
  void OnInitialized() override;
  void OnInitializeFailed(const std::string& reason) override;
  void ProcessPurchase(const PlatformStore::Purchase& purchase) override;
  void OnPurchaseFailed(const std::string& productID, PlatformStore::FailureReason reason) override;
  void LoadProviderTransaction(VexoPaymentProduct& product, const PlatformStore::Purchase& purchase) const;
  void ConfirmPurchaseWithProvider(VexoPaymentValidationResult result, const VexoPaymentProduct& product);
  void Log(const std::string& productID, const PlatformStore::Purchase* purchase);

  const std::unique_ptr<PlatformStore> m_store;
  const VexoPurchasePlatform m_platform;
  bool m_isStoreReady = false;
  bool m_isAtStore = false;  // the pending purchase waits for the store's answer
  bool m_displayWithLocalizedCurrency = false;
  // Delivered and not confirmed, by the store's transaction ids.
  engine::OrderedMap<std::string, PlatformStore::Purchase> m_storePurchasedProducts;
  Purchases m_registered;                       // and not judged when the service was asked, the latest of each product
  Purchases m_unjudged;                         // of these: what they were to pay for, when no verdict came
  bool m_paysWithHeld = false;                  // the pending purchase, with one of these
  std::optional<VexoPurchasePayload> m_wanted;  // meanwhile, when that paid for something else
  engine::JsonValue m_storePurchaseLogData = engine::JsonValue::object();
};
