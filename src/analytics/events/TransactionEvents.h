// What enters and leaves the player's wallet and bag.
#pragma once
#include "analytics/events/EventValidator.h"

namespace Tallix {

enum class Currency { hard_currency, soft_currency };
enum class TransactionType { credit, debit };

}  // namespace Tallix

// Both enums need their names before the constructors below put them into JSON, so the namespace
// is closed and opened again around these lines.
JSON_ENUM(Tallix::Currency, hard_currency, soft_currency)
JSON_ENUM(Tallix::TransactionType, credit, debit)

namespace Tallix {

// A change with its sign, as the events want it: which way, and how much.
struct SignedQuantity {
  // -30 becomes debit and 30, and 30 becomes credit and 30; 0 counts as credit. INT64_MIN has no
  // positive counterpart and negating it would overflow, so it becomes INT64_MAX, one less than
  // its true size.
  explicit SignedQuantity(std::int64_t quantity)
      : type(quantity < 0 ? TransactionType::debit : TransactionType::credit),
        amount(quantity == INT64_MIN ? INT64_MAX
               : quantity < 0        ? -quantity
                                     : quantity) {}
  TransactionType type;
  std::int64_t amount;
};

class CurrencyTransaction : public BaseEvent {
 public:
  // Takes the quantity as it is, without a look at the sign: -5 is stored, and noted when the
  // event is validated. An unset tx_seq is stored as an empty text.
  CurrencyTransaction(std::string eventName, TransactionType type, std::int64_t quantity, Currency currency,
                      const Text& source_sink, const Text& tx_seq)
      : BaseEvent("currency_transaction", std::move(eventName),
                  {{"type", type},
                   {"quantity", quantity},
                   {"currency", currency},
                   IfSet("source", source_sink),
                   {"tx_seq", tx_seq.value_or("")}}) {}
  // For a signed change; the quantity that comes out can't be negative, so the rule for it holds.
  // The two SignedQuantity objects read the same number, and neither reads eventName, which is
  // moved from in the same call.
  CurrencyTransaction(std::string eventName, std::int64_t quantity, Currency currency, const Text& source_sink,
                      const Text& tx_seq)
      : CurrencyTransaction(std::move(eventName), SignedQuantity(quantity).type, SignedQuantity(quantity).amount,
                            currency, source_sink, tx_seq) {}
  CurrencyTransaction& SetSource(const Text& source) { return Set("source", source), *this; }
  std::int64_t getQuantity() const { return GetNumber<std::int64_t>("quantity"); }

 private:
  bool ValidateChild() override { return EventValidator::IsCurrencyTransactionValid(*this); }
};

class ItemTransaction : public BaseEvent {
 public:
  // amountBeforeEvent is the caller's count from before the change; like the quantity, it must not
  // be negative.
  ItemTransaction(std::string eventName, const Text& item, TransactionType type, std::int64_t quantity,
                  std::int64_t amountBeforeEvent, const Text& source_sink, const Text& tx_seq)
      : BaseEvent("item_transaction", std::move(eventName),
                  {{"item", item},
                   {"type", type},
                   {"quantity", quantity},
                   {"amount_before_event", amountBeforeEvent},
                   IfSet("source", source_sink),
                   {"tx_seq", tx_seq.value_or("")}}) {}
  // SignedQuantity is applied to the change alone; amountBeforeEvent goes through as given, so a
  // negative one is noted by the rule.
  ItemTransaction(std::string eventName, const Text& item, std::int64_t quantity, std::int64_t amountBeforeEvent,
                  const Text& source_sink, const Text& tx_seq)
      : ItemTransaction(std::move(eventName), item, SignedQuantity(quantity).type, SignedQuantity(quantity).amount,
                        amountBeforeEvent, source_sink, tx_seq) {}
  // Unlike that of a currency, this source is a free key, and stands beside the one given at the start.
  ItemTransaction& SetSource(const Text& source) { return AddEventData("source", source), *this; }
  Text GetItem() const { return GetText("item"); }
  std::int64_t GetQuantity() const { return GetNumber<std::int64_t>("quantity"); }
  std::int64_t GetAmountBeforeEvent() const { return GetNumber<std::int64_t>("amount_before_event"); }

 private:
  bool ValidateChild() override { return EventValidator::IsItemTransactionValid(*this); }
};

}  // namespace Tallix
