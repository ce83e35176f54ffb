/*
 * Plays a platform store against a web service, with requests to /open, /buy and /confirm.
 * Initialize loads the products and hands over the purchases in the reply; InitiatePurchase asks
 * the buyer, and Pay turns the answer into an order or a failure. Results go to the listener given
 * to Initialize, which must be set before a purchase starts and stay alive while replies are due.
 */
#include "store/purchases/LocalStore.h"

#include <algorithm>

#include "core/DictionaryExtensions.h"
#include "core/VexoTimer.h"
#include "engine/base/Guid.h"
#include "store/purchases/PurchaseReply.h"

using Fields = DictionaryExtensions;

LocalStore::LocalStore(std::string address, WebSend webSend, AskBuyer askBuyer)
    : m_address(std::move(address)), m_webSend(std::move(webSend)), m_askBuyer(std::move(askBuyer)) {}

// An order may be sent again, since each has a number of its own.
void LocalStore::Ask(const std::string& path, engine::JsonValue order, int tries, OnReply onReply, float pause) {
  auto request = std::make_shared<WebRequest>(
      m_address + path, engine::Bind(this, [this, path, order, tries, onReply, pause](auto& response, auto&) {
        auto reply = ReadPurchaseReply(response);
        // An unreadable reply leads to another try, with the pause doubled each time: 3 tries wait
        // 1 and then 2, 10 tries wait 1 up to 256. After the last one onReply gets the empty
        // reply.
        if (reply || tries <= 1) return onReply(reply);
        VexoTimer::SetTimeout(this, pause, [=, this] { Ask(path, order, tries - 1, onReply, 2 * pause); });
      }));
  request->m_parameters = std::move(order);
  m_webSend(std::move(request));
}

void LocalStore::Initialize(const std::vector<std::string>& productIDs, Listener& listener) {
  m_listener = &listener;
  if (m_address.empty()) return listener.OnInitializeFailed("PurchasingUnavailable");
  Ask("/open", {{"products", productIDs}}, 3, [this](auto& reply) {
    if (!reply) return m_listener->OnInitializeFailed("PurchasingUnavailable");
    m_products.clear();
    for (auto& product : Fields::AsList(*reply, "products"))
      m_products.push_back({.id = Fields::AsString(product, "id"),
                            .localizedTitle = Fields::AsString(product, "title"),
                            .localizedPrice = Fields::AsFloat(product, "price"),
                            .isoCurrencyCode = Fields::AsString(product, "currency")});
    // Told before the purchases come, because the listener looks up products and prices while it
    // takes them in.
    m_listener->OnInitialized();
    Deliver(Fields::AsList(*reply, "purchases"));
  });
}

void LocalStore::Deliver(const engine::JsonValue& purchases) {
  for (auto& purchase : purchases)
    m_listener->ProcessPurchase({.transactionID = Fields::AsString(purchase, "id"),
                                 .productID = Fields::AsString(purchase, "product"),
                                 .receipt = Fields::AsString(purchase, "receipt"),
                                 .orderedFor = Fields::AsString(purchase, "transaction_id")});
}

// The pointer reaches into m_products and dies when a later Initialize rebuilds the list.
const PlatformStore::Product* LocalStore::Find(const std::string& productID) const {
  auto found = std::ranges::find(m_products, productID, &Product::id);
  return found == m_products.end() ? nullptr : &*found;
}

void LocalStore::InitiatePurchase(const Product& product, const std::string& transactionID) {
  // The id is copied, since the buyer may answer after the product list was rebuilt.
  m_askBuyer(product, engine::Bind(this, [this, id = product.id, transactionID](Answer answer) {
               Pay(id, transactionID, answer);
             }));
}

void LocalStore::Pay(const std::string& productID, const std::string& transactionID, Answer answer) {
  if (answer == Answer::Cancel) return m_listener->OnPurchaseFailed(transactionID, FailureReason::UserCancelled);
  if (answer == Answer::Decline) return m_listener->OnPurchaseFailed(transactionID, FailureReason::PaymentDeclined);
  // Made once, outside Ask, so that repeated sends carry the same id.
  const std::string id = "local_" + engine::NewGuid();
  Ask("/buy",
      {{"id", id},
       {"product", productID},
       {"transaction_id", transactionID},
       {"confirmed", m_confirming},
       {"pay_later", answer == Answer::PayLater}},
      3, [=, this](auto& reply) {
        // No reply leaves open whether the service took the order, hence Unknown, on which the
        // payment provider keeps its registration.
        if (!reply) return Fail(transactionID, FailureReason::Unknown);
        const std::string receipt = Fields::AsString(*reply, "receipt");
        if (receipt.empty()) return Fail(transactionID, FailureReason::ExistingPurchasePending);
        m_listener->ProcessPurchase(
            {.transactionID = id, .productID = productID, .receipt = receipt, .orderedFor = transactionID});
      });
}

// The cause may be a purchase that the game doesn't know of: until it is confirmed, its product can't be sold again.
void LocalStore::Fail(const std::string& transactionID, FailureReason reason) {
  // The failure goes first: the payment provider then no longer waits for this order, and keeps a
  // purchase that Deliver brings for later.
  m_listener->OnPurchaseFailed(transactionID, reason);
  Ask("/open", {{"products", engine::JsonValue::array()}}, 10, [this](auto& reply) {
    if (reply) Deliver(Fields::AsList(*reply, "purchases"));
  });
}

void LocalStore::ConfirmPendingPurchase(const Purchase& purchase) {
  // Until the service has answered, the id goes along with each /buy as one being confirmed; after
  // ten vain tries it stays in the set.
  m_confirming.insert(purchase.transactionID);
  Ask("/confirm", {{"id", purchase.transactionID}}, 10, [this, id = purchase.transactionID](auto& reply) {
    if (reply) m_confirming.erase(id);
  });
}
