#include "store/purchases/PlatformIAP_PaymentProvider.h"

#include <algorithm>
#include <fmt/format.h>

#include "analytics/CasualTallix.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"

using Reason = PlatformStore::FailureReason;
using Verdict = VexoPaymentValidationResult;

JSON_ENUM(PlatformStore::FailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
          SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// ---------- the store's products

void PlatformIAP_PaymentProvider::InitializeIAPs(const Products& products) {
  VexoPaymentProvider::InitializeIAPs(products);
  m_isStoreReady = false;
  std::vector<std::string> ids;
  for (auto& [id, product] : m_allProducts) ids.push_back(id);
  m_store->Initialize(ids, *this);
}

void PlatformIAP_PaymentProvider::OnInitialized() {
  m_isStoreReady = true;
  m_displayWithLocalizedCurrency =
      std::ranges::all_of(m_allProducts, [&](auto& entry) { return m_store->Find(entry.first) != nullptr; });
}

void PlatformIAP_PaymentProvider::OnInitializeFailed(const std::string& reason) {
  engine::LogWarning("PlatformIAP:OnInitializeFailed: {}", reason);
  m_isStoreReady = false;
}

std::string PlatformIAP_PaymentProvider::GetFormattedPrice(const std::string& vendorID) const {
  auto* product = m_displayWithLocalizedCurrency ? m_store->Find(engine::ToLower(vendorID)) : nullptr;
  return product ? fmt::format("{:.2f} {}", product->localizedPrice, product->isoCurrencyCode)
                 : VexoPaymentProvider::GetFormattedPrice(vendorID);
}

// ---------- a purchase

bool PlatformIAP_PaymentProvider::PurchaseInternal(VexoPaymentProduct& product) {
  for (auto& [id, held] : m_storePurchasedProducts) {
    if (held.productID != product.m_vendorID) continue;
    engine::LogWarning("PlatformIAP: Found existing receipt for new purchase: {}", product.m_vendorID);
    LoadProviderTransaction(product, held);
    // The service may have accepted the receipt, and its word got lost. Then it pays for that purchase and no other.
    if (auto* unjudged = m_unjudged.Find(id)) {
      CancelPurchaseRequests({product.m_transactionID});
      product.m_transactionID = unjudged->m_transactionID;
      if (unjudged->m_customPayload->reference != product.m_customPayload->reference)
        m_wanted = std::exchange(product.m_customPayload, unjudged->m_customPayload);
    }
    m_paysWithHeld = true;
    OnPurchaseProcessed(VexoPurchaseResult::Success);
    return true;
  }
  m_paysWithHeld = false;
  auto* inStore = m_store->Find(product.m_vendorID);
  if (!inStore || !inStore->availableToPurchase) {
    engine::LogWarning("PlatformIAP: Invalid product vendor id [{}]", product.m_vendorID);
    return false;
  }
  if (m_services.tallix) m_services.tallix->LogIAPProviderPurchaseRequest(&product);
  m_isAtStore = true;
  m_store->InitiatePurchase(*inStore);
  return true;
}

void PlatformIAP_PaymentProvider::ProcessPurchase(const PlatformStore::Purchase& purchase) {
  if (!m_storePurchasedProducts.contains(purchase.transactionID))
    m_storePurchasedProducts[purchase.transactionID] = purchase;
  if (m_isAtStore && m_services.IsGameReady() && m_pendingPurchase->m_vendorID == purchase.productID) {
    m_isAtStore = false;
    LoadProviderTransaction(*m_pendingPurchase, purchase);
    Log(purchase.productID, &purchase);
    return OnPurchaseProcessed(VexoPurchaseResult::Success);
  }
  engine::LogWarning("Game was not ready to process purchase or pending purchase was null: {}. Caching for later.",
                     purchase.productID);
  if (auto* registered = m_registered.Find(purchase.productID)) m_unjudged[purchase.transactionID] = *registered;
  m_hasNewReceipts = true;
}

void PlatformIAP_PaymentProvider::OnPurchaseFailed(const std::string& productID, Reason reason) {
  const std::string name(engine::EnumName(reason));
  engine::LogWarning("PlatformIAP:OnPurchaseFailed: {} for {}", name, productID);
  if (!std::exchange(m_isAtStore, false)) return;
  Log(productID, nullptr);
  // Where money may have been taken, the registration waits for the receipt.
  if (reason != Reason::Unknown && reason != Reason::ExistingPurchasePending &&
      reason != Reason::DuplicateTransaction) {
    CancelPurchaseRequests({m_pendingPurchase->m_transactionID});
  }
  if (m_services.tallix) m_services.tallix->LogPurchaseFailure(name, "", &*m_pendingPurchase);
  OnPurchaseProcessed(reason == Reason::UserCancelled ? VexoPurchaseResult::Cancelled : VexoPurchaseResult::Failed);
}

// What it was to pay for is remembered, so that its receipt pays for nothing else.
void PlatformIAP_PaymentProvider::ResetSystem() {
  if (m_pendingPurchase) {
    if (std::exchange(m_isAtStore, false)) m_registered[m_pendingPurchase->m_vendorID] = *m_pendingPurchase;
    ConfirmPurchaseWithProvider(Verdict::Unprocessed, *m_pendingPurchase);
  }
  m_wanted.reset();
  VexoPaymentProvider::ResetSystem();
}

void PlatformIAP_PaymentProvider::LoadProviderTransaction(VexoPaymentProduct& product,
                                                          const PlatformStore::Purchase& purchase) const {
  product.m_providerTransactionID = purchase.transactionID;
  product.m_receipt = purchase.receipt;
  if (auto* inStore = m_store->Find(purchase.productID)) {
    product.m_isoCurrencyCode = inStore->isoCurrencyCode;
    product.m_isoCurrencyCost = inStore->localizedPrice;
  }
}

void PlatformIAP_PaymentProvider::Log(const std::string& productID, const PlatformStore::Purchase* purchase) {
  auto* product = m_store->Find(productID);
  if (!product) return;
  m_storePurchaseLogData = {
      {"iso_currency_code", product->isoCurrencyCode},
      {"localized_description", product->localizedTitle},
      {"localized_price", product->localizedPrice},
      {"localized_price_string", fmt::format("{:.2f} {}", product->localizedPrice, product->isoCurrencyCode)},
      {"localized_title", product->localizedTitle},
      {"id", product->id},
      {"available_to_purchase", product->availableToPurchase},
      {"has_receipt", purchase != nullptr},
      {"transaction_id", purchase ? purchase->transactionID : ""},
      {"is_retry", "False"}};
}

// ---------- what the service says of the receipt

void PlatformIAP_PaymentProvider::ConfirmPurchaseWithProvider(Verdict verdict, const VexoPaymentProduct& product) {
  auto* held = m_storePurchasedProducts.Find(product.m_providerTransactionID);
  if (!held) return;
  if (verdict != Verdict::Valid && verdict != Verdict::Invalid)
    return void(m_unjudged[product.m_providerTransactionID] = product);
  m_store->ConfirmPendingPurchase(*held);
  if (m_services.tallix) m_services.tallix->LogIAPProviderPurchaseComplete(verdict, &product);
  m_unjudged.erase(product.m_providerTransactionID);
  m_storePurchasedProducts.erase(product.m_providerTransactionID);
}

void PlatformIAP_PaymentProvider::OnPurchaseValidated(Verdict verdict, const VexoPaymentProduct& product,
                                                      const std::string& sourceSink) {
  ConfirmPurchaseWithProvider(verdict, product);
  if (m_wanted) {
    m_pendingPurchase->m_customPayload = std::exchange(m_wanted, std::nullopt);
    VexoPaymentProvider::OnRetryValidated(verdict, product);
    return verdict == Verdict::Valid || verdict == Verdict::Invalid ? PurchaseAnew()
                                                                    : OnPurchaseProcessed(VexoPurchaseResult::Failed);
  }
  // An old receipt that pays for nothing any more is out of the way now.
  if (verdict == Verdict::Invalid && m_paysWithHeld) return PurchaseAnew();
  VexoPaymentProvider::OnPurchaseValidated(verdict, product, sourceSink);
}

void PlatformIAP_PaymentProvider::OnRetryValidated(Verdict verdict, const VexoPaymentProduct& product) {
  ConfirmPurchaseWithProvider(verdict, product);
  VexoPaymentProvider::OnRetryValidated(verdict, product);
}

VexoPaymentProvider::Products PlatformIAP_PaymentProvider::GetUnvalidatedPurchases(const engine::JsonValue& records) {
  // The service lists what it has accepted, though its word got lost.
  for (auto& [id, purchase] : Purchases(m_unjudged)) {
    auto* accepted = GetUnclaimedPurchases().Find(purchase.m_transactionID);
    if (!accepted) continue;
    VexoPaymentProduct product = *accepted;
    product.m_providerTransactionID = id;
    ConfirmPurchaseWithProvider(Verdict::Valid, product);
  }
  // A purchase that is under way isn't looked at from two sides.
  auto isUnderWay = [&](auto member, const std::string& id) {
    return m_pendingPurchase && (*m_pendingPurchase).*member == id;
  };
  Purchases latest;  // of each product
  std::vector<std::string> replaced;
  for (auto& record : records) {
    auto product = VexoPaymentProduct::CreateFromPurchaseData(record);
    if (!product) {
      engine::LogWarning("Error parsing unprocessed purhcase!");
      continue;
    }
    if (product->m_platform != m_platform || isUnderWay(&VexoPaymentProduct::m_transactionID, product->m_transactionID))
      continue;
    if (auto* earlier = latest.Find(product->m_vendorID)) replaced.push_back(earlier->m_transactionID);
    latest[product->m_vendorID] = *product;
  }
  m_registered = latest;
  if (!m_services.IsGameReady()) return {};
  CancelPurchaseRequests(replaced);

  Products queue;
  for (auto& [id, held] : m_storePurchasedProducts) {
    if (isUnderWay(&VexoPaymentProduct::m_providerTransactionID, id)) continue;
    if (auto* product = latest.Find(held.productID)) {
      queue.push_back(*product);
      LoadProviderTransaction(queue.back(), held);
    } else if (m_services.tallix) {
      m_services.tallix->LogIAPOrphanedProduct(id, held.receipt, held.productID);
    }
  }
  return queue;
}
