// The store of the phone's system, which takes the money. It remembers every purchase until the game confirms it, and
// delivers what isn't confirmed again after each start, and after an answer that didn't arrive.
#pragma once
#include <string>
#include <vector>

class PlatformStore {
 public:
  struct Product {
    std::string id;
    std::string localizedTitle;
    float localizedPrice = 0;
    std::string isoCurrencyCode;
    bool availableToPurchase = true;
  };
  struct Purchase {
    std::string transactionID;  // the store's own
    std::string productID;
    std::string receipt;
    std::string orderedFor;  // the game's transaction; none for what was bought outside of the game
  };
  enum class FailureReason {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown  // also whether money was taken; all others took none for this order
  };
  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnInitialized() = 0;
    virtual void OnInitializeFailed(const std::string& reason) = 0;
    virtual void ProcessPurchase(const Purchase& purchase) = 0;  // it stays with the store until it is confirmed
    virtual void OnPurchaseFailed(const std::string& transactionID, FailureReason reason) = 0;
  };

  virtual ~PlatformStore() = default;
  // Starts anew each time; then all that isn't confirmed is delivered.
  virtual void Initialize(const std::vector<std::string>& productIDs, Listener& listener) = 0;
  virtual const Product* Find(const std::string& productID) const = 0;
  virtual void InitiatePurchase(const Product& product, const std::string& transactionID) = 0;
  virtual void ConfirmPendingPurchase(const Purchase& purchase) = 0;
};
