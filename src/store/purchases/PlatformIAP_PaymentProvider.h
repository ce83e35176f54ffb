// The purchase flow over the store of the phone's system. A purchase is confirmed to the store only when the service
// has judged its receipt; until then the store keeps it and delivers it again, and nothing that was paid is lost.
#pragma once
#include <memory>
#include <set>

#include "store/purchases/PlatformStore.h"
#include "store/purchases/VexoPaymentProvider.h"

class PlatformIAP_PaymentProvider : public VexoPaymentProvider, private PlatformStore::Listener {
 public:
  PlatformIAP_PaymentProvider(Services services, std::unique_ptr<PlatformStore> store, VexoPurchasePlatform platform)
      : VexoPaymentProvider(std::move(services)), m_store(std::move(store)), m_platform(platform) {}
  // In the player's own currency, as long as the store knows every product.
  std::string GetFormattedPrice(const std::string& vendorID) const override;
  bool IsIAPInitialized() const override { return VexoPaymentProvider::IsIAPInitialized() && m_isStoreReady; }
  void OpenStore(std::function<void()> onTried) override;
  void ResetSystem() override;

 protected:
  void InitializeIAPs(const Products& products) override;
  bool PurchaseInternal(VexoPaymentProduct& product) override;
  void OnPurchaseValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product,
                           const std::string& sourceSink) override;
  Products GetUnvalidatedPurchases(const engine::JsonValue& records) override;
  void OnRetryValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product) override;
  void OnReceiptsRead() override;
  bool HasStoreFailed() const override { return m_hasStoreFailed; }
  engine::JsonValue GetLogData() const override { return m_storePurchaseLogData; }

 private:
  void Open();
  void TellThatTried();
  void OnInitialized() override;
  void OnInitializeFailed(const std::string& reason) override;
  void ProcessPurchase(const PlatformStore::Purchase& purchase) override;
  void OnPurchaseFailed(const std::string& transactionID, PlatformStore::FailureReason reason) override;
  const PlatformStore::Purchase* FindHeld(const std::string& vendorID) const;
  bool Order(const VexoPaymentProduct& product);
  void LoadProviderTransaction(VexoPaymentProduct& product, const PlatformStore::Purchase& purchase) const;
  void ConfirmPurchaseWithProvider(VexoPaymentValidationResult result, const VexoPaymentProduct& product);
  void Log(const std::string& productID, const PlatformStore::Purchase* purchase);

  const std::unique_ptr<PlatformStore> m_store;
  const VexoPurchasePlatform m_platform;
  bool m_isStoreReady = false;
  bool m_hasStoreFailed = false;  // as for who began without a network; it opens with the next look at receipts
  std::function<void()> m_onTried;
  bool m_isAtStore = false;  // the pending purchase waits for the store's answer
  bool m_displayWithLocalizedCurrency = false;
  // Delivered and not confirmed, by the store's transaction ids.
  engine::OrderedMap<std::string, PlatformStore::Purchase> m_storePurchasedProducts;
  std::set<std::string> m_orphans;            // of these: ordered for nothing that this player still has to get
  std::optional<std::string> m_settledFirst;  // the purchase for which the store holds the pending one's product
  engine::JsonValue m_storePurchaseLogData = engine::JsonValue::object();
};
