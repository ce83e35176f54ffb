// Looks values up in maps that came from outside: what is missing or of another kind becomes the fallback.
//
//   int coins = DictionaryExtensions::AsInt(reply, "coins", 0);
//
// A map is a JSON object; null stands for no map at all, which is worth a log line.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/JsonValue.h"

class DictionaryExtensions {
 public:
  using Value = engine::JsonValue;
  static bool IsKeyValid(const Value& dict, std::string_view key);
  static bool ContainsKeyAndValueNotNull(const Value& dict, std::string_view key);  // without the log line

  static std::string AsString(const Value& dict, std::string_view key, std::string_view fallback = "");
  static bool AsBool(const Value& dict, std::string_view key, bool fallback = false);
  static int AsInt(const Value& dict, std::string_view key, int fallback = 0);
  static std::optional<int> ToInt(const Value& value);  // by the same rules: 100, 99.8, true and " 100 " are numbers
  static float AsFloat(const Value& dict, std::string_view key, float fallback = 0);
  // Takes whole numbers only. None, not the fallback, for what is something else.
  static std::optional<int> AsNullableInt(const Value& dict, std::string_view key, std::optional<int> fallback = {});
  // Empty without the key, null for what is something else.
  static const Value& AsList(const Value& dict, std::string_view key);
  static const Value& AsDictionary(const Value& dict, std::string_view key);

  // The value as it stands in a query or a header: True, 1.5, or the text itself.
  static std::string TextForm(const Value& value);
};
