// Something that can be bought for real money, and a purchase of it on its way.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/JsonValue.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Record.h"

enum class VexoPurchaseResult {
  Started,
  Success,
  Cancelled,
  Failed,
  InProgress,
  Claimed,
  NotDeliverable,
  PurseFull,
  EarlierUnpaid,  // the store sells nothing more at this price until somebody has paid for what he ordered there
  Unanswered      // by the store, which may have taken the money; what is paid comes all the same
};
enum class VexoPaymentValidationResult { Valid, Invalid, Unprocessed, Pending };
enum class VexoPurchasePlatform { IOS, Android, Amazon, WebGL, Editor, Invalid = 100 };
JSON_ENUM(VexoPurchaseResult, Started, Success, Cancelled, Failed, InProgress, Claimed, NotDeliverable, PurseFull,
          EarlierUnpaid, Unanswered)
JSON_ENUM(VexoPaymentValidationResult, Valid, Invalid, Unprocessed, Pending)
JSON_ENUM(VexoPurchasePlatform, IOS, Android, Amazon, WebGL, Editor, Invalid)
enum class VexoPurchaseType : std::int32_t;

// What a purchase grants.
struct VexoPurchasePayload {
  std::optional<engine::OrderedMap<std::string, int>> items;
  std::string reference;  // of a reward group or a sale
  int type = 0;           // the caller's own
  std::string ToJSON() const { return engine::ToJson(*this); }
  static std::optional<VexoPurchasePayload> Create(const std::string& json);  // none, with an error, for other texts
  JSON_RECORD(VexoPurchasePayload, items, reference, type)
};

struct VexoPaymentProduct {
  std::string m_vendorID;  // the store's name for it, in lower case
  std::optional<VexoPurchasePayload> m_customPayload = {};
  std::string m_currencyCode = "";           // of the price in the catalogue
  float m_currencyCost = 0;                  // that price; -1 when a record of the service names none
  std::string m_transactionID = "";          // ours: "Vexo_" and a GUID
  bool m_isRetry = false;                    // its receipt is checked once more
  std::string m_providerTransactionID = "";  // the store's, as all that follows but the last two
  std::string m_receipt = "";
  std::string m_isoCurrencyCode = "";
  float m_isoCurrencyCost = 0;
  VexoPurchaseType m_purchaseType = {};
  VexoPurchasePlatform m_platform = VexoPurchasePlatform::Invalid;

  // A purchase as the service lists it: an object of texts. None when something is missing.
  static std::optional<VexoPaymentProduct> CreateFromPurchaseData(const engine::JsonValue& record);
  VexoPaymentProduct CloneForTransaction() const;  // with a new id
  engine::JsonValue GetParameters() const;         // what requests say of it
};
