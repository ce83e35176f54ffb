/*
 * Sends a receipt to the validation address and passes the verdict to the caller's callback.
 * ValidatePurchase stores the callback and the transaction, the reply goes through ReadVerdict,
 * and OnValidationComplete logs the result and calls back. The stored callback doubles as the mark
 * of a validation in progress, so it must not be empty. Once Forget has cleared it, a reply that
 * is still to come goes unheard.
 */
#include "store/purchases/LMPaymentValidator.h"

#include "analytics/CasualTallix.h"
#include "engine/base/Log.h"
#include "store/purchases/PurchaseReply.h"

using Result = VexoPaymentValidationResult;

static Result ReadVerdict(const WebResponse& response) {
  if (!response.Success || response.ResponseText.value_or("").empty()) {
    engine::LogWarning("LMPaymentValidator: Invalid results from query!");
    return Result::Unprocessed;
  }
  const auto reply = ReadPurchaseReply(response);
  if (!reply) {
    engine::LogWarning("LMPaymentValidator: Invalid json returned");
    return Result::Unprocessed;
  }
  auto verdict = reply->find("valid_receipt");
  if (verdict == reply->end()) {
    engine::LogWarning("LMPaymentValidator: valid_receipt param was missiong");
    return Result::Unprocessed;
  }
  // An unknown word gives Unprocessed and not Invalid, because Invalid makes the payment provider
  // confirm the purchase with the store and drop its receipt.
  return *verdict == "valid"     ? Result::Valid
         : *verdict == "invalid" ? Result::Invalid
         : *verdict == "pending" ? Result::Pending
                                 : Result::Unprocessed;
}

void LMPaymentValidator::ValidatePurchase(const VexoPaymentProduct& product, OnValidated onValidationComplete) {
  if (IsValidationInProgress()) {
    engine::LogWarning("VexoPaymentValidator: Error, a product purchase validation is already in progress.");
    // The refused caller is answered through its own callback; the running validation keeps the
    // one in m_onValidationComplete.
    return onValidationComplete(Result::Unprocessed, product, "validated_purchase_pending");
  }
  if (m_tallix)
    m_tallix->LogPaymentValidationStart(product.m_vendorID,
                                        product.m_customPayload ? &*product.m_customPayload : nullptr,
                                        product.m_transactionID, product.m_receipt, product.m_isRetry);
  // Both are set before the address is checked, because OnValidationComplete calls the stored
  // callback.
  m_onValidationComplete = std::move(onValidationComplete);
  m_judged = product.m_transactionID;
  if (m_paymentValidationURL.empty()) {
    engine::LogError("Payment Validation URL not set!");
    return OnValidationComplete(Result::Unprocessed, product);
  }
  auto request =
      std::make_shared<WebRequest>(m_paymentValidationURL, engine::Bind(this, [this, product](auto& response, auto&) {
                                     // If A is forgotten and B begun, A's late reply finds B in
                                     // m_judged and is dropped.
                                     if (IsValidationInProgress() && m_judged == product.m_transactionID)
                                       OnValidationComplete(ReadVerdict(response), product);
                                   }));
  request->m_parameters = product.GetParameters();
  m_webInterface(std::move(request));
}

void LMPaymentValidator::Forget(const std::string& transactionID) {
  if (m_judged == transactionID) m_onValidationComplete = nullptr;
}

void LMPaymentValidator::OnValidationComplete(Result result, const VexoPaymentProduct& product) {
  if (m_tallix)
    m_tallix->LogPaymentValidationCompleted(result, product.m_vendorID,
                                            product.m_customPayload ? &*product.m_customPayload : nullptr,
                                            product.m_transactionID, product.m_receipt, product.m_isRetry);
  engine::LogInfo("Purchase validation result: {} for {}", engine::EnumName(result), product.m_transactionID);
  // Whoever is told may have the next one judged.
  auto onComplete = std::exchange(m_onValidationComplete, nullptr);
  engine::Guard("VexoPaymentValidator: Callback thew an exception",
                [&] { onComplete(result, product, "validated_purchase"); });
}
