// Every purchase for real money, one at a time: registered with the purchase service, paid at the platform's store,
// judged by the service, granted.
//
//   provider->Purchase("lumora.price_2", {.items = {}, .reference = "coins_2"},
//                      [](auto result, auto* product, auto rewards) { ... });
//
// What was paid and didn't get that far is never lost: the service lists it, and ProcessNewReceipts fetches the list.
// GetUnclaimedPurchases then holds what is valid and waits to be granted.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/GrowingPause.h"
#include "core/VexoController.h"
#include "core/WebSend.h"
#include "economy/items/ItemView.h"
#include "refdata/records/VexoPaymentProduct.h"
#include "store/purchases/LMPaymentValidator.h"

class CasualTallix;

// What is handed over to be granted, and kept until the analytics have it.
struct VexoPaymentTransaction {
  VexoPurchasePayload m_customPayload;
  std::string m_eventName;
  std::string m_sourceSink;
  std::string m_transactionID;
  float m_price = 0;
  std::string m_currencyCode;
  std::string m_vendorID;
  engine::JsonValue m_logData;  // what the platform's store has said of it
  JSON_RECORD(VexoPaymentTransaction, m_customPayload, m_eventName, m_sourceSink, m_transactionID, m_price,
              m_currencyCode, m_vendorID, m_logData)
};

class VexoPaymentProvider : public VexoController {
 public:
  using Products = std::vector<VexoPaymentProduct>;
  using Purchases = engine::OrderedMap<std::string, VexoPaymentProduct>;  // by their transaction ids
  using Rewards = std::vector<FinalizedReward>;
  using OnQueryComplete = std::function<void(bool success)>;
  // The product is none when the purchase was refused before it began.
  using OnPaymentFinished =
      std::function<void(VexoPurchaseResult result, const VexoPaymentProduct* product, Rewards rewards)>;

  struct Services {
    std::string registrationURL, cancellationURL, unclaimedPurchasesURL, validationURL;
    WebSend webInterface;
    std::function<Products()> GetProducts;  // of the tables
    // None says that nothing was granted: the purchase then waits among the unclaimed ones. Whoever grants it also
    // reports its success.
    std::function<std::optional<Rewards>(const VexoPaymentTransaction& transaction)> GrantRewards;
    // What keeps it from being granted now, if anything does. Then no money is taken.
    std::function<std::optional<VexoPurchaseResult>(const VexoPurchasePayload& payload)> FindObstacle;
    std::function<bool(const std::string& transactionID)> IsGranted;
    std::function<bool()> IsGameReady;
    CasualTallix* tallix = nullptr;
  };
  explicit VexoPaymentProvider(Services services);

  void Update(float deltaTime) override { m_pause.Pass(deltaTime); }
  void QueryServer(OnQueryComplete onQueryComplete);  // with each load
  // May be called often: what goes on waiting is looked at less and less.
  void ProcessNewReceipts(OnQueryComplete onComplete = {});

  const VexoPaymentProduct* GetProduct(const std::string& vendorID) const;  // whatever the case of its letters
  virtual std::string GetFormattedPrice(const std::string& vendorID) const;
  virtual bool IsIAPInitialized() const { return m_IAPInitialized; }
  // It may be closed still, as for who began without a network. Tells when it has opened, or failed to.
  virtual void OpenStore(std::function<void()> onTried) { onTried(); }
  bool PurchaseInProgress() const { return m_pendingPurchase.has_value(); }
  void Purchase(const std::string& vendorID, VexoPurchasePayload payload, OnPaymentFinished onPaymentFinished);
  // Drops the purchase that is under way, without a word to its caller. If it is paid all the same, it isn't lost.
  virtual void ResetSystem();

  const Purchases& GetUnclaimedPurchases() const { return m_unclaimedPurchases; }
  void ClaimPurchase(const std::string& transactionID) { m_unclaimedPurchases.erase(transactionID); }

 protected:
  virtual void InitializeIAPs(const Products& products);
  // Begins the purchase at the store; false when it can't. The store's answer goes to OnPurchaseProcessed.
  virtual bool PurchaseInternal(VexoPaymentProduct& product) = 0;
  void OnPurchaseProcessed(VexoPurchaseResult result);
  virtual void OnPurchaseValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product,
                                   const std::string& sourceSink);
  // What was registered and never judged, with the receipts that the store has for it.
  virtual Products GetUnvalidatedPurchases(const engine::JsonValue& records) = 0;
  bool ReadReceipts();              // at once; false when that can't be
  virtual void OnReceiptsRead() {}  // whoever asked for them
  virtual bool HasStoreFailed() const { return false; }
  void ExpectReceipts();  // the store holds purchases that nobody has looked at
  void PurchaseAnew();    // the pending purchase, from its beginning
  virtual void OnRetryValidated(VexoPaymentValidationResult result, const VexoPaymentProduct& product);
  virtual engine::JsonValue GetLogData() const { return {}; }
  void CancelPurchaseRequests(const std::vector<std::string>& transactionIDs);

  const Services m_services;
  bool m_IAPInitialized = false;
  bool m_hasNewReceipts = false;  // there may be something to see in the service's list
  std::optional<VexoPaymentProduct> m_pendingPurchase;
  Purchases m_allProducts;  // by their ids in the store

 private:
  bool QueryUnclaimedPurchases(OnQueryComplete onQueryComplete);
  void ReadUnclaimedPurchases(const engine::JsonValue& records);
  void ValidateUnvalidatedPurchases(Products queue, OnQueryComplete onQueryComplete);
  void OnPurchaseFinished(VexoPurchaseResult result, Rewards rewards);

  LMPaymentValidator m_validator;
  OnPaymentFinished m_onPurchaseFinished;
  Purchases m_unclaimedPurchases;
  bool m_isUnclaimedPurchaseQueryInProgress = false;
  GrowingPause m_pause{10, 300};  // until they are looked at again
};
