// The store of the local services, in the place of a platform's: it charges nobody. Whoever is asked to pay answers in
// a window of the game, or as a test wants. The services remember the purchases, so that no wipe of the device loses
// one.
#pragma once
#include <functional>
#include <optional>
#include <set>

#include "core/WebSend.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Living.h"
#include "store/purchases/PlatformStore.h"

class LocalStore : public PlatformStore, public engine::Living {
 public:
  enum class Answer { Buy, PayLater, Decline, Cancel };
  using AskBuyer = std::function<void(const Product& product, std::function<void(Answer)> onAnswer)>;
  LocalStore(std::string address, WebSend webSend, AskBuyer askBuyer);  // "http://127.0.0.1:8723/platformstore"

  void Initialize(const std::vector<std::string>& productIDs, Listener& listener) override;
  const Product* Find(const std::string& productID) const override;
  void InitiatePurchase(const Product& product, const std::string& transactionID) override;
  void ConfirmPendingPurchase(const Purchase& purchase) override;

 private:
  using OnReply = std::function<void(const std::optional<engine::JsonValue>& reply)>;
  void Ask(const std::string& path, engine::JsonValue order, int tries, OnReply onReply, float pause = 1);
  void Pay(const std::string& productID, const std::string& transactionID, Answer answer);
  void Fail(const std::string& transactionID, FailureReason reason);
  void Deliver(const engine::JsonValue& purchases);

  const std::string m_address;
  const WebSend m_webSend;
  const AskBuyer m_askBuyer;
  Listener* m_listener = nullptr;
  std::vector<Product> m_products;
  std::set<std::string> m_confirming;  // purchases; a new one of the same product may overtake that
};
