/*
 * Checks an event's fields by small rules and writes what fails into the event's LogValidation.
 * The small rules judge one value, and the Is...Valid methods join them for one kind of event;
 * purchases, transactions and test joins reach theirs through ValidateChild. A chain stops at its
 * first failing rule, so its messages name that rule and the ones around it, not a full list of
 * what is wrong. The As... methods read free keys and judge nothing.
 */
#include "analytics/events/EventValidator.h"

#include <algorithm>

#include "analytics/events/AdEvents.h"
#include "analytics/events/ApplicationEvents.h"
#include "analytics/events/PurchaseEvents.h"
#include "analytics/events/TestEvents.h"
#include "analytics/events/TransactionEvents.h"
#include "core/DictionaryExtensions.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Tallix {

namespace {

bool IsLowerAlpha(char c) { return c >= 'a' && c <= 'z'; }
bool IsAlpha(char c) { return IsLowerAlpha(c) || (c >= 'A' && c <= 'Z'); }
bool IsLowerAlphaOrDigit(char c) { return IsLowerAlpha(c) || (c >= '0' && c <= '9'); }

// Passes the verdict through, so a rule inside another leaves its message first: a level of -1
// gives "ValidatePositiveNumber deemed log invalid, IsBaseValid deemed log invalid". A rule that
// holds writes nothing, and valid_on_client isn't set to true here.
bool Judge(bool isValid, std::string_view rule, LogValidation& validation) {
  if (!isValid) validation.addClientErrorMessage(std::string(rule) + " deemed log invalid");
  return isValid;
}

template <class Number>
Number AsNumber(const EventInfo& info, const std::string& key) {
  std::string text = EventValidator::AsString(info, key);
  // Null is told apart before the text is read as a number: a missing key gives -1, which
  // ValidatePositiveNumber refuses, while a text that can't be read gives 0 and a warning.
  if (info.data.Get(key).is_null()) return -1;
  if (const auto number = engine::ReadNumber<Number>(text)) return *number;
  engine::LogWarning("Error parsing data: {}", key);
  return 0;
}

// Stops at the first unset or empty text, so seven texts with two gaps leave one
// ValidateStringNotEmpty message.
bool AreNotEmpty(LogValidation& validation, std::initializer_list<Text> texts) {
  return std::ranges::all_of(texts,
                             [&](auto& text) { return EventValidator::ValidateStringNotEmpty(text, validation); });
}

}  // namespace

bool EventValidator::ValidatePositiveNumber(std::int64_t number, LogValidation& validation) {
  return Judge(number >= 0, "ValidatePositiveNumber", validation);
}
// NaN fails too, since it compares false with 0.
bool EventValidator::ValidatePositiveNumber(double number, LogValidation& validation) {
  return Judge(number >= 0, "ValidatePositiveNumber", validation);
}
bool EventValidator::ValidateStringNotEmpty(const Text& text, LogValidation& validation) {
  return Judge(text && !text->empty(), "ValidateStringNotEmpty", validation);
}

// Lower-case letters, digits and underscores, with no underscore at either end: "join_experiment"
// holds, while "_start", "start_" and "Start" fail.
bool EventValidator::ValidateEventTypeOrName(const Text& text, LogValidation& validation) {
  // front() and back() need at least one character, so this comes first; an empty text gets this
  // rule's message and not the one below.
  if (!ValidateStringNotEmpty(text, validation)) return false;
  bool isValid = IsLowerAlphaOrDigit(text->front()) && text->back() != '_' &&
                 std::ranges::all_of(*text, [](char c) { return IsLowerAlphaOrDigit(c) || c == '_'; });
  return Judge(isValid, "ValidateEventTypeOrName", validation);
}

// Two letters, or two pairs with "-" or "_" between them, in either case: "EN_us" holds, "eng"
// fails by its length. Whether such a language exists isn't looked at.
bool EventValidator::ValidateLanguage(const Text& text, LogValidation& validation) {
  auto isPair = [&](std::size_t at) { return IsAlpha((*text)[at]) && IsAlpha((*text)[at + 1]); };
  // The size is checked before isPair reads: with "en-US" it reads places 0, 1, 3 and 4, with "en"
  // just 0 and 1.
  bool isValid = text && (text->size() == 2 || text->size() == 5) && isPair(0) &&
                 (text->size() == 2 || (((*text)[2] == '-' || (*text)[2] == '_') && isPair(3)));
  return Judge(isValid, "ValidateLanguage", validation);
}

bool EventValidator::IsBaseValid(BaseEvent& event) {
  auto& validation = event.log_validation;
  auto& state = event.user.state;
  // The cast picks the whole-number overload; a plain int would fit both it and the double one,
  // and wouldn't compile.
  bool isValid = ValidatePositiveNumber(std::int64_t(state.level), validation) &&
                 ValidatePositiveNumber(state.soft_currency, validation) &&
                 ValidatePositiveNumber(state.hard_currency, validation) &&
                 ValidatePositiveNumber(state.xp, validation) && ValidateEventTypeOrName(event.Type(), validation) &&
                 ValidateEventTypeOrName(event.Name(), validation);
  return Judge(isValid, "IsBaseValid", validation);
}

bool EventValidator::IsABJoinValid(ABJoin& event) {
  bool isValid = AreNotEmpty(event.log_validation, {event.getExperimentName(), event.getExperimentGroup()});
  return Judge(isValid, "IsABJoinValid", event.log_validation);
}

bool EventValidator::IsAdRequestValid(AdRequest& event) {
  bool isValid = AreNotEmpty(event.log_validation, {event.Type(), event.getProvider()});
  return Judge(isValid, "IsAdRequestValid", event.log_validation);
}
bool EventValidator::IsAdResponseValid(AdResponse& event) {
  bool isValid = AreNotEmpty(event.log_validation, {event.Type(), event.getProvider()});
  return Judge(isValid, "IsAdResponseValid", event.log_validation);
}

bool EventValidator::IsApplicationInstallValid(ApplicationInstall& event) {
  bool isValid = ValidateLanguage(event.getLanguage(), event.log_validation);
  return Judge(isValid, "IsApplicationInstallValid", event.log_validation);
}
bool EventValidator::IsApplicationOpenValid(ApplicationOpen& event) {
  bool isValid = ValidateLanguage(event.getLanguage(), event.log_validation);
  return Judge(isValid, "IsApplicationOpenValid", event.log_validation);
}
bool EventValidator::IsApplicationUpdateUserIdValid(ApplicationUpdateUserId& event) {
  bool isValid = ValidateLanguage(event.GetLanguage(), event.log_validation);
  return Judge(isValid, "EventValidator.IsApplicationUpdateUserIdValid", event.log_validation);
}
bool EventValidator::IsApplicationTagInstallSourceValid(ApplicationTagInstallSource& event) {
  bool isValid = AreNotEmpty(event.log_validation,
                             {event.GetSourceType(), event.GetTrackerName(), event.GetNetwork(), event.GetCampaign(),
                              event.GetAdGroup(), event.GetCreative(), event.GetClickLabel()});
  return Judge(isValid, "IsApplicationTagInstallSourceValid", event.log_validation);
}

bool EventValidator::IsCurrencyTransactionValid(CurrencyTransaction& event) {
  // The direction stands in the event's type and not in the sign, so a negative quantity is
  // refused, while 0 passes.
  bool isValid = ValidatePositiveNumber(event.getQuantity(), event.log_validation);
  return Judge(isValid, "IsCurrencyTransactionValid", event.log_validation);
}
bool EventValidator::IsItemTransactionValid(ItemTransaction& event) {
  auto& validation = event.log_validation;
  bool isValid = ValidatePositiveNumber(event.GetQuantity(), validation) &&
                 ValidateStringNotEmpty(event.GetItem(), validation) &&
                 ValidatePositiveNumber(event.GetAmountBeforeEvent(), validation);
  return Judge(isValid, "IsItemTransactionValid", validation);
}

bool EventValidator::IsIAPRequestValid(IAPRequest& event) {
  // The product name isn't asked for, as it is in IsIAPResponseValid. A price of 0 passes.
  bool isValid = AreNotEmpty(event.log_validation, {event.GetVexoTransactionId(), event.GetProductId()}) &&
                 ValidatePositiveNumber(event.GetUsdPrice(), event.log_validation);
  return Judge(isValid, "IsIAPRequestValid", event.log_validation);
}
bool EventValidator::IsIAPResponseValid(IAPResponse& event) {
  bool isValid =
      AreNotEmpty(event.log_validation, {event.GetVexoTransactionId(), event.GetProductName(), event.GetProductId()}) &&
      ValidatePositiveNumber(event.GetUsdPrice(), event.log_validation);
  return Judge(isValid, "IsIAPResponseValid", event.log_validation);
}

std::string EventValidator::AsString(const EventInfo& info, const std::string& key) {
  auto value = info.data.Get(key);
  return value.is_null() ? "" : DictionaryExtensions::TextForm(value);
}
double EventValidator::AsDouble(const EventInfo& info, const std::string& key) { return AsNumber<double>(info, key); }
int EventValidator::AsInt(const EventInfo& info, const std::string& key) { return AsNumber<int>(info, key); }

}  // namespace Tallix
