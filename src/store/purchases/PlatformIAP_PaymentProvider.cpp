/*
 * Connects the game's payment flow to a platform store and holds receipts until a verdict settles
 * them. PurchaseInternal orders a product, ProcessPurchase or OnPurchaseFailed brings the store's
 * answer, and OnPurchaseValidated the verdict; Valid and Invalid both confirm the purchase with
 * the store and drop its receipt. Receipts that match no running order wait in
 * m_storePurchasedProducts for GetUnvalidatedPurchases, which sorts them into retries, purchases
 * already accepted and orphans. If one blocks a new order, m_settledFirst makes OnReceiptsRead go
 * on with that order. m_isAtStore may be true only while m_pendingPurchase is set.
 */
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
  Open();
}

// onTried means that an attempt has ended, not that it worked. It is called at once if the
// products aren't initialized, the store is ready or another caller waits already, as m_onTried
// has room for one.
void PlatformIAP_PaymentProvider::OpenStore(std::function<void()> onTried) {
  if (!VexoPaymentProvider::IsIAPInitialized() || m_isStoreReady || m_onTried) return onTried();
  m_onTried = std::move(onTried);
  // An opening still under way will tell the waiter itself, so only a failed one is repeated.
  // m_onTried is set first because the store may fail within Open, as LocalStore does without an
  // address.
  if (m_hasStoreFailed) Open();
}

void PlatformIAP_PaymentProvider::TellThatTried() {
  // Emptied before the call, so that the callback may use OpenStore again.
  if (const auto tell = std::exchange(m_onTried, nullptr)) tell();
}

void PlatformIAP_PaymentProvider::Open() {
  m_isStoreReady = m_hasStoreFailed = false;
  std::vector<std::string> ids;
  for (auto& [id, product] : m_allProducts) ids.push_back(id);
  m_store->Initialize(ids, *this);
}

void PlatformIAP_PaymentProvider::OnInitialized() {
  m_isStoreReady = true;
  // One product missing from the store switches all prices back to the base class's format, so the
  // two kinds don't stand side by side.
  m_displayWithLocalizedCurrency =
      std::ranges::all_of(m_allProducts, [&](auto& entry) { return m_store->Find(entry.first) != nullptr; });
  TellThatTried();
}

void PlatformIAP_PaymentProvider::OnInitializeFailed(const std::string& reason) {
  engine::LogWarning("PlatformIAP:OnInitializeFailed: {}", reason);
  m_hasStoreFailed = m_hasNewReceipts = true;
  TellThatTried();
}

std::string PlatformIAP_PaymentProvider::GetFormattedPrice(const std::string& vendorID) const {
  auto* product = m_displayWithLocalizedCurrency ? m_store->Find(engine::ToLower(vendorID)) : nullptr;
  // A price of 2.5 in EUR reads "2.50 EUR".
  return product ? fmt::format("{:.2f} {}", product->localizedPrice, product->isoCurrencyCode)
                 : VexoPaymentProvider::GetFormattedPrice(vendorID);
}

// ---------- a purchase

const PlatformStore::Purchase* PlatformIAP_PaymentProvider::FindHeld(const std::string& vendorID) const {
  for (auto& [id, held] : m_storePurchasedProducts)
    if (held.productID == vendorID) return &held;
  return nullptr;
}

bool PlatformIAP_PaymentProvider::PurchaseInternal(VexoPaymentProduct& product) {
  const auto* held = FindHeld(product.m_vendorID);
  if (!held) return Order(product);
  // The store sells this product again only once the old receipt is settled, which may be for the very same thing.
  engine::LogWarning("PlatformIAP: Found existing receipt for new purchase: {}", product.m_vendorID);
  // The purchase isn't refused but put off: OnReceiptsRead takes it up again.
  m_settledFirst = held->orderedFor;
  return ReadReceipts();
}

void PlatformIAP_PaymentProvider::OnReceiptsRead() {
  if (m_hasStoreFailed) Open();
  if (!m_settledFirst) return;
  // Cleared on taking, so that the next reading of receipts doesn't go on with this purchase a
  // second time.
  const std::string earlier = *std::exchange(m_settledFirst, std::nullopt);
  VexoPaymentProduct& pending = *m_pendingPurchase;
  // The old receipt paid for the same thing, so it is granted now and nothing new is bought.
  const auto* paid = GetUnclaimedPurchases().Find(earlier);
  if (paid && !m_services.IsGranted(earlier) && paid->m_customPayload->ToJSON() == pending.m_customPayload->ToJSON()) {
    // The new registration has to be cancelled before pending is overwritten, since its
    // transaction ID is gone afterwards.
    CancelPurchaseRequests({pending.m_transactionID});
    pending = *paid;
    ClaimPurchase(earlier);
    // The base version is called directly; the override would first try to settle the receipt with
    // the store.
    return VexoPaymentProvider::OnPurchaseValidated(Verdict::Valid, VexoPaymentProduct(pending), "validated_purchase");
  }
  const auto* held = FindHeld(pending.m_vendorID);
  // An orphan has no registration that fits it, so this purchase borrows its receipt and goes on
  // as if the store had just answered. A held receipt that is no orphan blocks the order, and with
  // none held the order goes out now.
  if (held && m_orphans.contains(held->transactionID)) {
    LoadProviderTransaction(pending, *held);
    OnPurchaseProcessed(VexoPurchaseResult::Success);
  } else if (held || !Order(pending)) {
    CancelPurchaseRequests({pending.m_transactionID});
    OnPurchaseProcessed(held ? VexoPurchaseResult::EarlierUnpaid : VexoPurchaseResult::Failed);
  }
}

bool PlatformIAP_PaymentProvider::Order(const VexoPaymentProduct& product) {
  auto* inStore = m_store->Find(product.m_vendorID);
  if (!inStore || !inStore->availableToPurchase) {
    engine::LogWarning("PlatformIAP: Invalid product vendor id [{}]", product.m_vendorID);
    return false;
  }
  if (m_services.tallix) m_services.tallix->LogIAPProviderPurchaseRequest(&product);
  // Set before the call because the store may answer within it, and OnPurchaseFailed ignores
  // answers while this is false.
  m_isAtStore = true;
  m_store->InitiatePurchase(*inStore, product.m_transactionID);
  return true;
}

void PlatformIAP_PaymentProvider::ProcessPurchase(const PlatformStore::Purchase& purchase) {
  if (!m_storePurchasedProducts.contains(purchase.transactionID))
    m_storePurchasedProducts[purchase.transactionID] = purchase;
  // A receipt belongs to the running order only by its orderedFor; the same product alone isn't
  // enough.
  if (m_isAtStore && m_pendingPurchase->m_transactionID == purchase.orderedFor) {
    m_isAtStore = false;
    LoadProviderTransaction(*m_pendingPurchase, purchase);
    Log(purchase.productID, &purchase);
    return OnPurchaseProcessed(VexoPurchaseResult::Success);
  }
  engine::LogWarning("Game was not ready to process purchase or pending purchase was null: {} {}. Caching for later.",
                     purchase.productID, GetFormattedPrice(purchase.productID));
  ExpectReceipts();
}

void PlatformIAP_PaymentProvider::OnPurchaseFailed(const std::string& transactionID, Reason reason) {
  const std::string name(engine::EnumName(reason));
  engine::LogWarning("PlatformIAP: OnPurchaseFailed for {} transaction: {} ({})",
                     m_pendingPurchase ? m_pendingPurchase->m_vendorID : "", transactionID, name);
  // After ResetSystem, or for another order, a late failure ends here and leaves the pending
  // purchase alone.
  if (!m_isAtStore || m_pendingPurchase->m_transactionID != transactionID) return;
  m_isAtStore = false;
  Log(m_pendingPurchase->m_vendorID, nullptr);
  // Where money may have been taken, the registration waits for the receipt.
  if (reason != Reason::Unknown) CancelPurchaseRequests({m_pendingPurchase->m_transactionID});
  if (m_services.tallix) m_services.tallix->LogPurchaseFailure(name, "", &*m_pendingPurchase);
  OnPurchaseProcessed(reason == Reason::UserCancelled             ? VexoPurchaseResult::Cancelled
                      : reason == Reason::ExistingPurchasePending ? VexoPurchaseResult::EarlierUnpaid
                      : reason == Reason::Unknown                 ? VexoPurchaseResult::Unanswered
                                                                  : VexoPurchaseResult::Failed);
}

void PlatformIAP_PaymentProvider::ResetSystem() {
  m_isAtStore = false;
  // OnReceiptsRead would otherwise go on with the order and use m_pendingPurchase, which need not
  // be there after a reset.
  m_settledFirst.reset();
  VexoPaymentProvider::ResetSystem();
}

void PlatformIAP_PaymentProvider::LoadProviderTransaction(VexoPaymentProduct& product,
                                                          const PlatformStore::Purchase& purchase) const {
  product.m_providerTransactionID = purchase.transactionID;
  product.m_receipt = purchase.receipt;
  // If the store doesn't know the product, the currency fields keep what they had.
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
  // Pending and Unprocessed settle nothing, so the receipt stays held and can be judged again.
  if (!held || (verdict != Verdict::Valid && verdict != Verdict::Invalid)) return;
  m_store->ConfirmPendingPurchase(*held);
  if (m_services.tallix) m_services.tallix->LogIAPProviderPurchaseComplete(verdict, &product);
  // Erased last, as held points into this map. PurchaseInternal can then order the product again,
  // unless another receipt for it is held.
  m_storePurchasedProducts.erase(product.m_providerTransactionID);
}

void PlatformIAP_PaymentProvider::OnPurchaseValidated(Verdict verdict, const VexoPaymentProduct& product,
                                                      const std::string& sourceSink) {
  ConfirmPurchaseWithProvider(verdict, product);
  // Here the purchase carries the receipt it borrowed in OnReceiptsRead. With Valid it goes on to
  // the base class like one of its own.
  if (verdict != Verdict::Valid && m_orphans.contains(product.m_providerTransactionID)) {
    // An old receipt that pays for nothing any more is out of the way now.
    if (verdict == Verdict::Invalid) return PurchaseAnew();
    // Whoever wants to buy here has paid nothing yet: the receipt is another player's.
    CancelPurchaseRequests({product.m_transactionID});
    ExpectReceipts();
    return OnPurchaseProcessed(VexoPurchaseResult::EarlierUnpaid);
  }
  VexoPaymentProvider::OnPurchaseValidated(verdict, product, sourceSink);
}

void PlatformIAP_PaymentProvider::OnRetryValidated(Verdict verdict, const VexoPaymentProduct& product) {
  ConfirmPurchaseWithProvider(verdict, product);
  VexoPaymentProvider::OnRetryValidated(verdict, product);
}

VexoPaymentProvider::Products PlatformIAP_PaymentProvider::GetUnvalidatedPurchases(const engine::JsonValue& records) {
  // Before the game is ready, a held receipt could be taken for an orphan.
  if (!m_services.IsGameReady()) return {};
  Purchases registered;
  for (auto& record : records) {
    auto product = VexoPaymentProduct::CreateFromPurchaseData(record);
    if (!product) {
      engine::LogWarning("Error parsing unprocessed purhcase!");
    } else if (product->m_platform == m_platform) {
      registered[product->m_transactionID] = *product;
    }
  }
  Products queue;
  // Walks a copy, because ConfirmPurchaseWithProvider erases from the real map on the way.
  for (auto& [id, held] : decltype(m_storePurchasedProducts)(m_storePurchasedProducts)) {
    // A purchase that is under way isn't looked at from two sides.
    if (m_pendingPurchase && m_pendingPurchase->m_providerTransactionID == id) continue;
    if (auto* unjudged = registered.Find(held.orderedFor)) {
      m_orphans.erase(id);  // its buyer is back
      queue.push_back(*unjudged);
      LoadProviderTransaction(queue.back(), held);
    } else if (auto* accepted = GetUnclaimedPurchases().Find(held.orderedFor)) {  // though its word got lost
      // This one was accepted before, so only the confirmation to the store is made up for; it
      // isn't queued for another verdict.
      VexoPaymentProduct product = *accepted;
      LoadProviderTransaction(product, held);
      ConfirmPurchaseWithProvider(Verdict::Valid, product);
    } else if (m_orphans.insert(id).second && m_services.tallix) {
      // insert tells whether the id is new, so an orphan is reported once and not at each reading,
      // unless its buyer came back in between.
      m_services.tallix->LogIAPOrphanedProduct(id, held.receipt, held.productID);
    }
  }
  return queue;
}
