// Has the store's receipt judged by the purchase service, one at a time. Whatever keeps the verdict from coming means
// Unprocessed: the purchase stays with the store, and is looked at again.
#pragma once
#include <functional>
#include <optional>

#include "core/WebSend.h"
#include "engine/base/Living.h"
#include "refdata/records/VexoPaymentProduct.h"

class CasualTallix;

class LMPaymentValidator : public engine::Living {
 public:
  using OnValidated = std::function<void(VexoPaymentValidationResult result, const VexoPaymentProduct& product,
                                         const std::string& sourceSink)>;
  LMPaymentValidator(std::string paymentValidationURL, WebSend webInterface, CasualTallix* tallix)
      : m_paymentValidationURL(std::move(paymentValidationURL)),
        m_webInterface(std::move(webInterface)),
        m_tallix(tallix) {}

  bool IsValidationInProgress() const { return m_onValidationComplete != nullptr; }
  void ValidatePurchase(const VexoPaymentProduct& product, OnValidated onValidationComplete);
  void Forget(const std::string& transactionID);  // its verdict is told to nobody

 private:
  void OnValidationComplete(VexoPaymentValidationResult result, const VexoPaymentProduct& product);

  const std::string m_paymentValidationURL;
  const WebSend m_webInterface;
  CasualTallix* const m_tallix;
  OnValidated m_onValidationComplete;
  std::string m_judged;  // the purchase that this is about
};
