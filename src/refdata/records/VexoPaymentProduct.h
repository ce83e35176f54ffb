// Something that can be bought for real money, and a purchase of it on its way.
#pragma once
#include <optional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/base/Record.h"

enum class VexoPurchaseResult { Started, Success, Cancelled, Failed, InProgress, Claimed };
enum class VexoPaymentValidationResult { Valid, Invalid, Unprocessed, Pending };
JSON_ENUM(VexoPurchaseResult, Started, Success, Cancelled, Failed, InProgress, Claimed)
JSON_ENUM(VexoPaymentValidationResult, Valid, Invalid, Unprocessed, Pending)

// What a purchase grants.
struct VexoPurchasePayload {
  std::optional<engine::OrderedMap<std::string, int>> items;
  std::string reference;  // of a reward group or a sale
  int type = 0;           // the caller's own
  std::string ToJSON() const { return engine::ToJson(*this); }
  JSON_RECORD(VexoPurchasePayload, items, reference, type)
};

struct VexoPaymentProduct {
  std::string m_vendorID;  // the store's name for it, in lower case
  std::optional<VexoPurchasePayload> m_customPayload;
  std::string m_currencyCode;           // of the price in the catalogue
  float m_currencyCost = 0;             // that price
  std::string m_transactionID;          // ours: "Vexo_" and a GUID
  bool m_isRetry = false;               // its receipt is checked once more
  std::string m_providerTransactionID;  // the store's
};
