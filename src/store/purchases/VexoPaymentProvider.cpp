/*
 * Takes one purchase at a time from registration to its reward, and later picks up what was paid
 * but not granted. Purchase fills m_pendingPurchase and registers it, PurchaseInternal hands it to
 * the store, whose answer enters at OnPurchaseProcessed, and the validator's verdict leads to
 * OnPurchaseValidated; OnPurchaseFinished empties m_pendingPurchase and tells the caller. Beside
 * this, QueryUnclaimedPurchases fills m_unclaimedPurchases from the service's list and has
 * unjudged receipts validated. The two paths meet in m_hasNewReceipts and m_pause, which decide
 * when ProcessNewReceipts asks again.
 */
#include "store/purchases/VexoPaymentProvider.h"

#include <algorithm>
#include <fmt/format.h>

#include "analytics/CasualTallix.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "store/purchases/PurchaseReply.h"

using Result = VexoPurchaseResult;
using Verdict = VexoPaymentValidationResult;

VexoPaymentProvider::VexoPaymentProvider(Services services)
    : m_services(std::move(services)),
      m_validator(m_services.validationURL, m_services.webInterface, m_services.tallix) {}

// ---------- what can be bought

void VexoPaymentProvider::QueryServer(OnQueryComplete onQueryComplete) {
  // The outcome of the query is ignored: the products are set up even when it failed or couldn't
  // start, and the caller is told true.
  QueryUnclaimedPurchases([this, onQueryComplete](bool) {
    InitializeIAPs(m_services.GetProducts());
    onQueryComplete(true);
  });
}

void VexoPaymentProvider::InitializeIAPs(const Products& products) {
  // A product that is already there stays as it is, so a later load adds new ids but doesn't
  // change the old ones.
  for (auto& product : products)
    if (!m_allProducts.contains(product.m_vendorID)) m_allProducts[product.m_vendorID] = product;
  m_IAPInitialized = true;
}

const VexoPaymentProduct* VexoPaymentProvider::GetProduct(const std::string& vendorID) const {
  // Only the id asked for is put in lower case, not the keys: "Lumora.Price_2" finds
  // "lumora.price_2", so the products have to come with lower-case ids.
  return m_allProducts.Find(engine::ToLower(vendorID));
}

std::string VexoPaymentProvider::GetFormattedPrice(const std::string& vendorID) const {
  auto* product = GetProduct(vendorID);
  // "N/A" stands for an unknown product, and LMSaleItem compares with this very text to fall back
  // on its own price.
  return product ? fmt::format("{} {}", product->m_currencyCost, product->m_currencyCode) : "N/A";
}

// ---------- a purchase

void VexoPaymentProvider::Purchase(const std::string& vendorID, VexoPurchasePayload payload,
                                   OnPaymentFinished onPaymentFinished) {
  auto* product = GetProduct(vendorID);
  // The first reason that applies wins. Nothing has been changed up to here, so a refusal leaves a
  // purchase that is under way untouched.
  const std::string refusal = !IsIAPInitialized()         ? "IAP System not initialized."
                              : m_pendingPurchase         ? "There is already a purchase in progress."
                              : payload.reference.empty() ? "No custom payload was defined!"
                              : !product                  ? "Tried to purchase unregistered product: " + vendorID
                                                          : "";
  if (!refusal.empty()) {
    engine::LogWarning("VexoPayment:Purchase: {}", refusal);
    if (onPaymentFinished) onPaymentFinished(Result::Failed, nullptr, {});
    return;
  }
  if (const auto obstacle = m_services.FindObstacle(payload)) {
    engine::LogWarning("VexoPayment:Purchase: {} can't be granted now: {}", payload.reference,
                       engine::EnumName(*obstacle));
    if (onPaymentFinished) onPaymentFinished(*obstacle, nullptr, {});
    return;
  }
  // The purchase works on a copy, which keeps its payload out of m_allProducts. From here on it
  // must end in OnPurchaseFinished, ResetSystem or PurchaseAnew, or the next one is refused.
  m_pendingPurchase = product->CloneForTransaction();
  m_pendingPurchase->m_customPayload = std::move(payload);
  m_onPurchaseFinished = std::move(onPaymentFinished);
  if (m_services.tallix)
    m_services.tallix->LogPurchaseRequest(m_pendingPurchase->m_transactionID, vendorID,
                                          &*m_pendingPurchase->m_customPayload, m_pendingPurchase->m_currencyCost);
  if (m_services.registrationURL.empty()) {
    engine::LogError("Error no registration url was provided to VexoPaymentProvider!");
    return OnPurchaseFinished(Result::Failed, {});
  }
  auto request = std::make_shared<WebRequest>(
      m_services.registrationURL,
      engine::Bind(this, [this, id = m_pendingPurchase->m_transactionID](auto& response, auto&) {
        // The answer may come after ResetSystem, when another purchase is already pending.
        // Comparing the ids keeps a late answer for the first from starting the second at the
        // store.
        if (!m_pendingPurchase || m_pendingPurchase->m_transactionID != id) return;
        // Money is taken only for what the service knows.
        if (!ReadPurchaseReply(response) || !PurchaseInternal(*m_pendingPurchase))
          OnPurchaseFinished(Result::Failed, {});
      }));
  request->m_parameters = m_pendingPurchase->GetParameters();
  m_services.webInterface(std::move(request));
}

// May be called only while a purchase is pending: both the validation and OnPurchaseFinished read
// m_pendingPurchase without asking.
void VexoPaymentProvider::OnPurchaseProcessed(Result result) {
  if (result != Result::Success) {
    engine::LogInfo("VexoPayment:OnPurchaseProcessed: Purchase unsuccessful - {}", engine::EnumName(result));
    return OnPurchaseFinished(result, {});
  }
  engine::LogInfo("VexoPayment:OnPurchaseProcessed: Purchase successful, validating receipt");
  m_validator.ValidatePurchase(*m_pendingPurchase,
                               engine::Bind(this, [this](Verdict verdict, auto& product, auto& sourceSink) {
                                 OnPurchaseValidated(verdict, product, sourceSink);
                               }));
}

void VexoPaymentProvider::OnPurchaseValidated(Verdict verdict, const VexoPaymentProduct& product,
                                              const std::string& sourceSink) {
  if (verdict == Verdict::Invalid) {
    engine::LogWarning("VexoPayment: Receipt Validation failed for: {}", product.m_vendorID);
    return OnPurchaseFinished(Result::Failed, {});
  }
  if (verdict == Verdict::Unprocessed)
    engine::LogWarning("VexoPayment: Receipt Validation unprocessed for: {}", product.m_vendorID);
  // Whoever has paid isn't told that it failed: his receipt is judged again until the service has answered.
  if (verdict != Verdict::Valid) {
    ExpectReceipts();
    return OnPurchaseFinished(Result::InProgress, {});
  }
  // Stays empty when GrantRewards returns none, and also when it is left before the assignment.
  // Both cases are treated alike below.
  std::optional<Rewards> rewards;
  engine::Guard("VexoPaymentProvider", [&] {
    rewards = m_services.GrantRewards({.m_customPayload = *product.m_customPayload,
                                       .m_eventName = "store_purchase",
                                       .m_sourceSink = sourceSink,
                                       .m_transactionID = product.m_transactionID,
                                       .m_price = product.m_currencyCost,
                                       .m_currencyCode = product.m_currencyCode,
                                       .m_vendorID = product.m_vendorID,
                                       .m_logData = GetLogData()});
  });
  if (rewards) return OnPurchaseFinished(Result::Success, std::move(*rewards));
  engine::LogError("No reward granting callback available in VexoPaymentProvider!");
  // Stored before the caller is told, so that he already finds it among the unclaimed purchases.
  // The result is InProgress and not Failed, because the receipt was valid.
  m_unclaimedPurchases[product.m_transactionID] = product;
  OnPurchaseFinished(Result::InProgress, {});
}

void VexoPaymentProvider::PurchaseAnew() {
  // Purchase refuses to start while one is pending, so the old one is taken out first. Its
  // callback moves along, and the caller hears only of the new attempt's end.
  const auto purchase = std::exchange(m_pendingPurchase, std::nullopt);
  Purchase(purchase->m_vendorID, *purchase->m_customPayload, std::exchange(m_onPurchaseFinished, nullptr));
}

void VexoPaymentProvider::ResetSystem() {
  if (!m_pendingPurchase) return;
  // Without this a verdict could still arrive for a purchase that is no longer pending. Since the
  // store may have taken the money, the service's list is looked at again soon.
  m_validator.Forget(m_pendingPurchase->m_transactionID);
  m_pendingPurchase.reset();
  m_onPurchaseFinished = nullptr;
  ExpectReceipts();
}

void VexoPaymentProvider::OnPurchaseFinished(Result result, Rewards rewards) {
  // Whoever is told may buy again at once.
  const auto purchase = std::exchange(m_pendingPurchase, std::nullopt);
  const auto onFinished = std::exchange(m_onPurchaseFinished, nullptr);
  if (m_services.tallix && result != Result::Success)
    m_services.tallix->LogPurchaseComplete(result, &*purchase, GetLogData());
  // The product points into the local copy, so it is valid only during the call; whoever needs it
  // longer has to copy it.
  if (onFinished)
    engine::Guard("VexoPaymentProcessor: Callback threw an exception",
                  [&] { onFinished(result, &*purchase, std::move(rewards)); });
  engine::LogWarning("Setting pending purchase to null.");
}

void VexoPaymentProvider::CancelPurchaseRequests(const std::vector<std::string>& transactionIDs) {
  if (m_services.cancellationURL.empty() || transactionIDs.empty()) return;
  // No handler: nothing here depends on whether the cancellation succeeded.
  auto request = std::make_shared<WebRequest>(m_services.cancellationURL, nullptr);
  request->m_parameters["transaction_ids"] = transactionIDs;
  m_services.webInterface(std::move(request));
}

// ---------- what was paid and never granted

void VexoPaymentProvider::ProcessNewReceipts(OnQueryComplete onComplete) {
  // When nothing is due, onComplete isn't called at all; it is no sign that the list is up to
  // date.
  if (!m_hasNewReceipts || !m_pause.IsOver() || !m_services.IsGameReady() || PurchaseInProgress()) return;
  QueryUnclaimedPurchases(std::move(onComplete));
}

void VexoPaymentProvider::ExpectReceipts() {
  m_hasNewReceipts = true;
  m_pause.Skip();
}

// True also when a query was already running, since that one ends in OnReceiptsRead as well. False
// remains for a missing URL.
bool VexoPaymentProvider::ReadReceipts() { return QueryUnclaimedPurchases({}) || m_isUnclaimedPurchaseQueryInProgress; }

static bool IsListOfRecords(const engine::JsonValue& member) {
  return member.is_array() && std::ranges::all_of(member, [](auto& record) { return record.is_object(); });
}

bool VexoPaymentProvider::QueryUnclaimedPurchases(OnQueryComplete onQueryComplete) {
  if (m_services.unclaimedPurchasesURL.empty() || m_isUnclaimedPurchaseQueryInProgress) {
    if (onQueryComplete) onQueryComplete(false);
    return false;
  }
  engine::LogWarning("Query for unclaimed purchases started.");
  m_isUnclaimedPurchaseQueryInProgress = true;
  // Cleared at the start and not at the end: whatever sets it while the query runs, such as a
  // receipt that couldn't be judged, is still seen in finish and leads to another look.
  m_hasNewReceipts = false;
  auto finish = [this, onQueryComplete = std::move(onQueryComplete)](bool success) {
    // Reset before the callbacks, so that they may begin a query of their own.
    m_isUnclaimedPurchaseQueryInProgress = false;
    if (!success || HasStoreFailed()) m_hasNewReceipts = true;  // it is tried again now, and less and less
    m_hasNewReceipts ? m_pause.Begin() : m_pause.Reset();
    if (onQueryComplete)
      engine::Guard("VexoPaymentProvider:QueryUnclaimedPurchases", [&] { onQueryComplete(success); });
    OnReceiptsRead();
  };
  auto request = std::make_shared<WebRequest>(
      m_services.unclaimedPurchasesURL, engine::Bind(this, [this, finish](auto& response, auto&) {
        const auto reply = ReadPurchaseReply(response);
        if (!reply) {
          engine::LogWarning("VexoPaymentProvider: Error retrieving unclaimed purchase data!");
          return finish(false);
        }
        // Looks at all members of the reply, not just the two used below: a single "status": "ok"
        // beside them would have the whole reply rejected. Empty lists pass.
        if (!std::ranges::all_of(*reply, IsListOfRecords)) {
          engine::LogWarning("VexoPaymentProvider: Invalid json recieved");
          return finish(false);
        }
        // A reply without this member leaves the known purchases as they are, while an empty list
        // clears them.
        if (auto records = reply->find("unclaimed_purchases"); records != reply->end())
          ReadUnclaimedPurchases(*records);
        auto records = reply->find("unprocessed_purchases");
        ValidateUnvalidatedPurchases(records != reply->end() ? GetUnvalidatedPurchases(*records) : Products(), finish);
      }));
  request->sendType = VexoRequestType::GET;
  m_services.webInterface(std::move(request));
  return true;
}

// The service's list replaces what was held, including purchases added here after a grant that
// didn't happen. A record that can't be read is skipped, and of two with the same id the first
// counts.
void VexoPaymentProvider::ReadUnclaimedPurchases(const engine::JsonValue& records) {
  m_unclaimedPurchases.clear();
  for (auto& record : records) {
    auto product = VexoPaymentProduct::CreateFromPurchaseData(record);
    if (!product) {
      engine::LogWarning("Error parsing unclaimed purchase!");
    } else if (!m_unclaimedPurchases.contains(product->m_transactionID)) {
      m_unclaimedPurchases[product->m_transactionID] = *product;
    }
  }
}

// Judges one receipt after the other: for A and B, A is sent while the callback keeps a copy of
// the queue with B in it, and the empty queue then reports true. That means all were asked about,
// not that all were valid.
void VexoPaymentProvider::ValidateUnvalidatedPurchases(Products queue, OnQueryComplete onQueryComplete) {
  if (queue.empty()) return onQueryComplete(true);
  auto product = queue.front();
  queue.erase(queue.begin());
  product.m_isRetry = true;
  m_validator.ValidatePurchase(product, engine::Bind(this, [=, this](Verdict verdict, auto& judged, auto&) {
                                 OnRetryValidated(verdict, judged);
                                 ValidateUnvalidatedPurchases(queue, onQueryComplete);
                               }));
}

// A valid receipt isn't granted here but waits among the unclaimed purchases. An invalid one is
// dropped, and one without a verdict sets the flag, so that finish starts the pause before another
// try.
void VexoPaymentProvider::OnRetryValidated(Verdict verdict, const VexoPaymentProduct& product) {
  if (verdict == Verdict::Valid) {
    m_unclaimedPurchases[product.m_transactionID] = product;
  } else if (verdict != Verdict::Invalid) {
    m_hasNewReceipts = true;
  }
}
