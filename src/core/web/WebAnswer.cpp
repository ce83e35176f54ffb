/*
 * Sorts replies by how much they prove: an answer must be JSON that holds no refusal, acceptance
 * also takes an empty body, and whatever isn't accepted is told apart by its status.
 */
#include "core/web/WebAnswer.h"

#include "core/DictionaryExtensions.h"

std::optional<engine::JsonValue> ReadAnswer(const WebResponse& response) {
  if (!response.Success) return {};
  try {
    auto answer = engine::ParseJsonValue(response.ResponseText.value_or(""));
    const bool isRefusal = DictionaryExtensions::ContainsKeyAndValueNotNull(answer, "error") ||
                           DictionaryExtensions::AsInt(answer, "status") >= 400;
    return isRefusal ? std::nullopt : std::optional(std::move(answer));
  } catch (const engine::JsonError&) {
    return {};
  }
}

bool IsAccepted(const WebResponse& response) {
  return ReadAnswer(response) || (response.Success && response.ResponseText.value_or("").empty());
}

Delivery ReadDelivery(const WebResponse& response) {
  if (IsAccepted(response)) return Delivery::Arrived;
  // Without error data the status is 0, which ends as Unknown, just as a 500 does.
  const int status = response.ErrorData ? response.ErrorData->status : 0;
  return status == 403 || status == 404 || status == 409 ? Delivery::Refused : Delivery::Unknown;
}
