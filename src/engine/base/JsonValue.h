// A JSON value of any kind, kept as it is. Members stay in their order.
#pragma once
#include <nlohmann/json.hpp>

#include "engine/base/Record.h"

namespace engine {

using JsonValue = nlohmann::ordered_json;

// Throws JsonError. Unlike the library's own parse it takes a trailing comma and refuses what lies too deep.
JsonValue ParseJsonValue(std::string text);
// The compact text; bytes that are no UTF-8 are replaced, so this never throws.
std::string JsonText(const JsonValue& value);

template <>
struct JsonCodec<JsonValue> {
  static void Read(JsonIn& in, JsonValue& out);
  static void Write(std::string& out, const JsonValue& value) { out += JsonText(value); }
};

}  // namespace engine
