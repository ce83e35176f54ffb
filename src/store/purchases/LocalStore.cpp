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
void LocalStore::Ask(const std::string& path, engine::JsonValue order, int tries, OnReply onReply) {
  auto request = std::make_shared<WebRequest>(
      m_address + path, engine::Bind(this, [this, path, order, tries, onReply](auto& response, auto&) {
        auto reply = ReadPurchaseReply(response);
        if (reply || tries <= 1) return onReply(reply);
        VexoTimer::SetTimeout(this, 1, [=, this] { Ask(path, order, tries - 1, onReply); });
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
    m_listener->OnInitialized();
    for (auto& purchase : Fields::AsList(*reply, "purchases"))
      m_listener->ProcessPurchase({Fields::AsString(purchase, "id"), Fields::AsString(purchase, "product"),
                                   Fields::AsString(purchase, "receipt")});
  });
}

const PlatformStore::Product* LocalStore::Find(const std::string& productID) const {
  auto found = std::ranges::find(m_products, productID, &Product::id);
  return found == m_products.end() ? nullptr : &*found;
}

void LocalStore::InitiatePurchase(const Product& product) {
  m_askBuyer(product, engine::Bind(this, [this, id = product.id](Answer answer) { Pay(id, answer); }));
}

void LocalStore::Pay(const std::string& productID, Answer answer) {
  if (answer == Answer::Cancel) return m_listener->OnPurchaseFailed(productID, FailureReason::UserCancelled);
  if (answer == Answer::Decline) return m_listener->OnPurchaseFailed(productID, FailureReason::PaymentDeclined);
  const std::string id = "local_" + engine::NewGuid();
  Ask("/buy", {{"id", id}, {"product", productID}, {"pay_later", answer == Answer::PayLater}}, 3,
      [this, id, productID](auto& reply) {
        if (!reply) return m_listener->OnPurchaseFailed(productID, FailureReason::Unknown);
        const std::string receipt = Fields::AsString(*reply, "receipt");
        if (receipt.empty()) return m_listener->OnPurchaseFailed(productID, FailureReason::ExistingPurchasePending);
        m_listener->ProcessPurchase({id, productID, receipt});
      });
}

void LocalStore::ConfirmPendingPurchase(const Purchase& purchase) {
  Ask("/confirm", {{"id", purchase.transactionID}}, 10, [](auto&) {});
}
