#pragma once
#include <optional>

#include "core/web/WebRequest.h"

// What a service of purchases answered. None also for the page of a network that wants a login first: taken for an
// answer, it would say that a purchase is known or settled.
inline std::optional<engine::JsonValue> ReadPurchaseReply(const WebResponse& response) {
  if (!response.Success || !response.ResponseText) return {};
  auto reply = engine::JsonValue::parse(*response.ResponseText, nullptr, false);
  return reply.is_object() ? std::optional(std::move(reply)) : std::nullopt;
}
