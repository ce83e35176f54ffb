// What a service answered; none when it didn't do what it was asked. A network that wants a login first answers
// everything itself, with a page and the status 200, and services that are busy may say so with that status, too.
#pragma once
#include <optional>

#include "core/web/WebRequest.h"

std::optional<engine::JsonValue> ReadAnswer(const WebResponse& response);

// The same of services that may have nothing to say about what they did.
bool IsAccepted(const WebResponse& response);

// What became of something that was sent there. Refused is for good: the service itself says that it won't take it.
// Otherwise nobody knows, and it may have arrived.
enum class Delivery { Arrived, Refused, Unknown };
Delivery ReadDelivery(const WebResponse& response);
