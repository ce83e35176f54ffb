// The rules that events are checked by before they are queued. What fails is noted in the event's own record; the event
// is sent all the same, so that the service can tell our faults from its own.
#pragma once
#include "analytics/events/BaseEvent.h"

namespace Tallix {

class ABJoin;
class AdRequest;
class AdResponse;
class ApplicationInstall;
class ApplicationOpen;
class ApplicationTagInstallSource;
class ApplicationUpdateUserId;
class CurrencyTransaction;
class IAPRequest;
class IAPResponse;
class ItemTransaction;

struct EventValidator {
  static bool ValidatePositiveNumber(std::int64_t number, LogValidation& validation);  // 0 will do
  static bool ValidatePositiveNumber(double number, LogValidation& validation);
  static bool ValidateStringNotEmpty(const Text& text, LogValidation& validation);
  static bool ValidateEventTypeOrName(const Text& text, LogValidation& validation);  // "collection_event2"
  static bool ValidateLanguage(const Text& text, LogValidation& validation);         // "en", "en-US", "en_US"

  static bool IsBaseValid(BaseEvent& event);
  static bool IsABJoinValid(ABJoin& event);
  static bool IsAdRequestValid(AdRequest& event);
  static bool IsAdResponseValid(AdResponse& event);
  static bool IsApplicationInstallValid(ApplicationInstall& event);
  static bool IsApplicationOpenValid(ApplicationOpen& event);
  static bool IsApplicationTagInstallSourceValid(ApplicationTagInstallSource& event);
  static bool IsApplicationUpdateUserIdValid(ApplicationUpdateUserId& event);
  static bool IsCurrencyTransactionValid(CurrencyTransaction& event);
  static bool IsIAPRequestValid(IAPRequest& event);
  static bool IsIAPResponseValid(IAPResponse& event);
  static bool IsItemTransactionValid(ItemTransaction& event);

  // For rules about free keys: what the key holds, as a text or a number. Without it: the empty text and -1.
  static std::string AsString(const EventInfo& info, const std::string& key);
  static double AsDouble(const EventInfo& info, const std::string& key);
  static int AsInt(const EventInfo& info, const std::string& key);
};

}  // namespace Tallix
