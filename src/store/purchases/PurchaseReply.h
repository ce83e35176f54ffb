#pragma once
#include <optional>

#include "core/web/WebAnswer.h"

// What a service of purchases answered. It always says something: taken for an answer, silence would say that a
// purchase is known or settled.
inline std::optional<engine::JsonValue> ReadPurchaseReply(const WebResponse& response) {
  auto reply = ReadAnswer(response);
  return reply && reply->is_object() ? std::move(reply) : std::nullopt;
}
