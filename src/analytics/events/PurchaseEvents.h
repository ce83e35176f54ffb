// Purchases for real money: asked for, and how they ended.
#pragma once
#include "analytics/events/EventValidator.h"

namespace Tallix {

// A request and its response both carry vexo_transaction_id, by which the two can be matched.
class IAPRequest : public BaseEvent {
 public:
  // The three IfSet keys have no value yet; they wait for the setters below, whose keys must be
  // spelled the same way.
  IAPRequest(const Text& vexoTransactionId, const Text& productName, const Text& productId, double usdPrice)
      : BaseEvent("iap", "request",
                  {{"vexo_transaction_id", vexoTransactionId},
                   {"product_name", productName},
                   {"product_id", productId},
                   {"usd_price", usdPrice},
                   IfSet("local_currency"),
                   IfSet("local_price"),
                   IfSet("transaction_id")}) {}
  // Set runs first and the comma then yields *this, so that calls can be chained.
  IAPRequest& SetLocalCurrency(const Text& currency) { return Set("local_currency", currency), *this; }
  IAPRequest& SetLocalPrice(std::optional<double> price) { return Set("local_price", price), *this; }
  IAPRequest& SetTransactionId(const Text& id) { return Set("transaction_id", id), *this; }
  Text GetVexoTransactionId() const { return GetText("vexo_transaction_id"); }
  Text GetProductId() const { return GetText("product_id"); }
  double GetUsdPrice() const { return GetNumber<double>("usd_price"); }

 private:
  // Lets the rule for requests judge this event; the rule reads it through the getters above, so
  // they must stay public.
  bool ValidateChild() override { return EventValidator::IsIAPRequestValid(*this); }
};

class IAPResponse : public BaseEvent {
 public:
  enum class Status { success, cancel, server_fail, client_fail };
  // Declared here and defined below JSON_ENUM, because it puts status into JSON and the names of
  // the statuses aren't known before that.
  IAPResponse(const Text& vexoTransactionId, const Text& productName, const Text& productId, double usdPrice,
              Status status);
  IAPResponse& SetLocalCurrency(const Text& currency) { return Set("local_currency", currency), *this; }
  IAPResponse& SetLocalPrice(std::optional<double> price) { return Set("local_price", price), *this; }
  IAPResponse& SetTransactionId(const Text& id) { return Set("transaction_id", id), *this; }
  Text GetVexoTransactionId() const { return GetText("vexo_transaction_id"); }
  Text GetProductName() const { return GetText("product_name"); }
  Text GetProductId() const { return GetText("product_id"); }
  double GetUsdPrice() const { return GetNumber<double>("usd_price"); }

 private:
  // A purchase succeeds once. Told again, by a later run or another device, it is known by its id.
  void ApplyCustomData(const RuntimeContext& /*context*/) override {
    // An unset id becomes an empty text, which fails the test of the prefix, so event_id stays as
    // it was.
    const std::string transaction = GetVexoTransactionId().value_or("");
    // "success" with "Vexo_42" sets event_id to "42"; "cancel" with the same id, or an id without
    // the prefix, leaves event_id alone. The prefix has five characters, so a change to it must
    // change the 5 as well.
    if (GetText("status") == "success" && transaction.starts_with("Vexo_")) event_id = transaction.substr(5);
  }
  bool ValidateChild() override { return EventValidator::IsIAPResponseValid(*this); }
};

}  // namespace Tallix

// The names given here are the texts that are stored, so ApplyCustomData depends on the spelling
// of success.
JSON_ENUM(Tallix::IAPResponse::Status, success, cancel, server_fail, client_fail)

inline Tallix::IAPResponse::IAPResponse(const Text& vexoTransactionId, const Text& productName, const Text& productId,
                                        double usdPrice, Status status)
    : BaseEvent("iap", "response",
                {{"vexo_transaction_id", vexoTransactionId},
                 {"product_name", productName},
                 {"product_id", productId},
                 {"usd_price", usdPrice},
                 {"status", status},
                 IfSet("local_currency"),
                 IfSet("local_price"),
                 IfSet("transaction_id")}) {}
