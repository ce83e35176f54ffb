// What a service answered; none when it didn't do what it was asked. A network that wants a login first answers
// everything itself, with a page and the status 200, and services that are busy may say so with that status, too.
#pragma once
#include <optional>

#include "core/web/WebRequest.h"

std::optional<engine::JsonValue> ReadAnswer(const WebResponse& response);
