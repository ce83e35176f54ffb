// The purchase events of CasualTallix.
#include "analytics/CasualTallix.h"
#include "analytics/events/PurchaseEvents.h"
#include "core/VexoLogger.h"
#include "engine/base/Log.h"

using namespace Tallix;

namespace {

// What events say of a product, also when there is none.
struct ProductFacts {
  // A null payload gives empty texts, so the fields are still sent, only without content. The
  // texts are copies and don't depend on the payload afterwards.
  explicit ProductFacts(const VexoPurchasePayload* payload)
      : name(payload ? payload->reference : ""), data(payload ? payload->ToJSON() : "") {}
  // Starts from the product's payload, if it has one. The product is tested before the payload is
  // looked at, so null is fine for either.
  explicit ProductFacts(const VexoPaymentProduct* product, double priceWithoutProduct = -1)
      : ProductFacts(product && product->m_customPayload ? &*product->m_customPayload : nullptr) {
    // Set before the early return, so that it holds when there is no product. Null with 0 gives a
    // price of 0; a product that costs 4.99 gives 4.99 whatever was passed.
    price = priceWithoutProduct;
    // The texts below stay empty from here on, isRetry too, which is then neither "True" nor
    // "False".
    if (!product) return;
    vendorId = product->m_vendorID;
    currencyCode = product->m_currencyCode;
    price = product->m_currencyCost;
    transactionId = product->m_transactionID;
    providerTransactionId = product->m_providerTransactionID;
    isRetry = product->m_isRetry ? "True" : "False";
  }
  std::string name, data, vendorId, currencyCode, transactionId, providerTransactionId, isRetry;
  // The payload constructor leaves it at -1, as a payload isn't asked for a price.
  double price = -1;
};

// Folds the results of a purchase into the statuses an event knows. Started and InProgress are no
// outcomes, so they are logged as a warning and reported as a failure of the client.
IAPResponse::Status StatusOf(VexoPurchaseResult result) {
  switch (result) {
    case VexoPurchaseResult::Success:
    // Claimed has the same status as Success, though LogPurchaseComplete tells the attribution
    // service only of Success.
    case VexoPurchaseResult::Claimed:
      return IAPResponse::Status::success;
    case VexoPurchaseResult::Cancelled:
      return IAPResponse::Status::cancel;
    case VexoPurchaseResult::Started:
      VexoLogger::LogWarning("Error no Tallix Equivilent for an 'started' product purchase");
      return IAPResponse::Status::client_fail;
    case VexoPurchaseResult::InProgress:
      VexoLogger::LogWarning("Error no Tallix Equivilent for an in-progress product purchase");
      return IAPResponse::Status::client_fail;
    // Takes every result not named above. A value newly added to the enum would end here without
    // notice.
    default:
      return IAPResponse::Status::server_fail;
  }
}

}  // namespace

// Gives the steps without an event class of their own the common type "iap". The fields are added
// in the order of the list.
void CasualTallix::SendPurchaseStep(const std::string& name, const std::vector<Data::Pair>& data) {
  GenericEvent event("iap", name);
  for (auto& [key, value] : data) event.AddEventData(key, value);
  Send(std::move(event));
}

void CasualTallix::LogPurchaseRequest(const Text& vexoTransactionId, const Text& vendorId,
                                      const VexoPurchasePayload* payload, double usdPrice) {
  // Only the payload's name is sent; without a payload it is empty.
  Send(IAPRequest(vexoTransactionId, ProductFacts(payload).name, vendorId, usdPrice));
}

void CasualTallix::LogPurchaseComplete(VexoPurchaseResult result, const VexoPaymentProduct* product,
                                       const engine::JsonValue& extraData) {
  ProductFacts facts(product);
  // A revenue needs a fresh Success, a product to take the amount from, and a receiver. A Claimed
  // purchase sends a success event below but no revenue.
  if (result == VexoPurchaseResult::Success && product && m_sendRevenueEvent) {
    // Whatever becomes of this, the purchase itself is reported.
    engine::Guard("Attribution", [&] { m_sendRevenueEvent(facts.transactionId, facts.price, facts.currencyCode); });
  }
  // Built whether or not there is a product; without one the texts are empty and the price is -1.
  IAPResponse event(facts.transactionId, facts.name, facts.vendorId, facts.price, StatusOf(result));
  // The caller's fields come after the event's own.
  for (auto& [key, value] : extraData.items()) event.AddEventData(key, value);
  Send(std::move(event));
}

void CasualTallix::LogPurchaseFailure(const Text& reason, const Text& providerTransactionId,
                                      const VexoPaymentProduct* product) {
  // The 0 replaces the usual -1 as the price when no product is known.
  ProductFacts facts(product, 0);
  // The provider's id comes from the argument and not from the facts, so it is reported even when
  // there is no product.
  SendPurchaseStep("iap_provider_purchase_failure", {{"reason", reason},
                                                     {"provider_transaction_id", providerTransactionId},
                                                     {"vexo_transaction_id", facts.transactionId},
                                                     {"product_name", facts.name},
                                                     {"product_data", facts.data},
                                                     {"vendor_id", facts.vendorId},
                                                     {"currency_code", facts.currencyCode},
                                                     {"usd_price", facts.price}});
}

void CasualTallix::LogIAPProviderPurchaseRequest(const VexoPaymentProduct* product) {
  // Null is allowed: the event still goes out, with empty texts and a price of -1.
  ProductFacts facts(product);
  SendPurchaseStep("iap_provider_purchase_request", {{"vexo_transaction_id", facts.transactionId},
                                                     {"product_name", facts.name},
                                                     {"product_data", facts.data},
                                                     {"vendor_id", facts.vendorId},
                                                     {"currency_code", facts.currencyCode},
                                                     {"usd_price", facts.price}});
}

void CasualTallix::LogIAPProviderPurchaseComplete(VexoPaymentValidationResult validationResult,
                                                  const VexoPaymentProduct* product) {
  ProductFacts facts(product);
  // Unlike the request step, this one has the provider's id, the result of the validation and the
  // retry mark. Without a product, is_retry is empty.
  SendPurchaseStep("iap_provider_purchase_complete", {{"vexo_transaction_id", facts.transactionId},
                                                      {"provider_transaction_id", facts.providerTransactionId},
                                                      {"product_name", facts.name},
                                                      {"product_data", facts.data},
                                                      {"vendor_id", facts.vendorId},
                                                      {"currency_code", facts.currencyCode},
                                                      {"usd_price", facts.price},
                                                      {"result", validationResult},
                                                      {"is_retry", facts.isRetry}});
}

// Sends only these three texts, since no product and no payload are at hand.
void CasualTallix::LogIAPOrphanedProduct(const Text& providerTransactionId, const Text& receipt, const Text& vendorId) {
  SendPurchaseStep("unable_to_recover_purchase",
                   {{"provider_transaction_id", providerTransactionId}, {"receipt", receipt}, {"vendor_id", vendorId}});
}

// Shared by the start and the end of a validation, so that both events carry the same six fields
// and can be matched by transaction_id.
static std::vector<CasualTallixData::Pair> ValidationData(const Text& vendorId, const VexoPurchasePayload* payload,
                                                          const Text& transactionId, const Text& receipt,
                                                          bool isRetry) {
  // Built from a payload, the facts hold only a name and data; the ids therefore come from the
  // arguments.
  ProductFacts facts(payload);
  // The retry mark is written as text, in the same spelling as in ProductFacts.
  return {{"vendor_id", vendorId},           {"product_name", facts.name}, {"product_data", facts.data},
          {"transaction_id", transactionId}, {"receipt", receipt},         {"is_retry", isRetry ? "True" : "False"}};
}

void CasualTallix::LogPaymentValidationStart(const Text& vendorId, const VexoPurchasePayload* payload,
                                             const Text& transactionId, const Text& receipt, bool isRetry) {
  SendPurchaseStep("validate_purchase_start", ValidationData(vendorId, payload, transactionId, receipt, isRetry));
}

void CasualTallix::LogPaymentValidationCompleted(VexoPaymentValidationResult validationResult, const Text& vendorId,
                                                 const VexoPurchasePayload* payload, const Text& transactionId,
                                                 const Text& receipt, bool isRetry) {
  auto data = ValidationData(vendorId, payload, transactionId, receipt, isRetry);
  // Puts the result in front of the six shared fields, which makes seven. The list is this call's
  // own copy.
  data.insert(data.begin(), {"result", validationResult});
  // Only Valid is a success. All other results share the name "validation_failed", and the
  // "result" field tells them apart.
  SendPurchaseStep(validationResult == VexoPaymentValidationResult::Valid ? "validation_success" : "validation_failed",
                   data);
}
