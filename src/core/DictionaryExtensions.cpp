/*
 * Reads values out of JSON objects and converts them to the type the caller wants. The readers
 * look the key up through FindOrWarn, which gives a null pointer for a missing key, a null value
 * or a map that isn't an object; that case yields the fallback. What is there but doesn't convert
 * is handled by each reader in its own way. AsList and AsDictionary return references into the map
 * itself, so the map must outlive them.
 */
#include "core/DictionaryExtensions.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Letters.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

using engine::JsonValue;

namespace {

const JsonValue* Find(const JsonValue& dict, std::string_view key) {
  if (!dict.is_object()) return nullptr;
  auto found = dict.find(std::string(key));
  return found == dict.end() || found->is_null() ? nullptr : &*found;
}

// Only a null map is logged. A key missing from a real map is an ordinary case and stays silent.
const JsonValue* FindOrWarn(const JsonValue& dict, std::string_view key) {
  if (dict.is_null()) engine::LogWarning("Warning null dictionary when looking up key: {}", key);
  return Find(dict, key);
}

template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
  return engine::ReadNumber<Number>(engine::Trim(text));
}

const JsonValue& Typed(const JsonValue& dict, std::string_view key, JsonValue::value_t kind) {
  // Static because Typed returns references, which must stay valid after the call. With {"a": 5},
  // AsList gives null for "a" and an empty list for "b".
  static const JsonValue none, list = JsonValue::array(), map = JsonValue::object();
  auto* value = FindOrWarn(dict, key);
  if (value) return value->type() == kind ? *value : none;
  return kind == JsonValue::value_t::array ? list : map;
}

}  // namespace

bool DictionaryExtensions::IsKeyValid(const Value& dict, std::string_view key) { return FindOrWarn(dict, key); }
bool DictionaryExtensions::ContainsKeyAndValueNotNull(const Value& dict, std::string_view key) {
  return Find(dict, key);
}

std::string DictionaryExtensions::AsString(const Value& dict, std::string_view key, std::string_view fallback) {
  auto* value = FindOrWarn(dict, key);
  return value ? TextForm(*value) : std::string(fallback);
}

bool DictionaryExtensions::AsBool(const Value& dict, std::string_view key, bool fallback) {
  auto* value = FindOrWarn(dict, key);
  if (!value) return fallback;
  if (value->is_boolean()) return value->get<bool>();
  if (value->is_number()) return value->get<double>() != 0;
  // A list or an object becomes an empty text here and so ends at the fallback.
  const std::string text =
      value->is_string() ? engine::ToLower(engine::Trim(value->get_ref<const std::string&>())) : "";
  // Text other than the two words takes the fallback: "yes" is true only when the fallback is,
  // while "false" is false even then.
  return text == "true" || (text != "false" && fallback);
}

std::optional<int> DictionaryExtensions::ToInt(const Value& value) {
  if (value.is_boolean()) return int(value.get<bool>());
  if (value.is_string()) return ParseNumber<int>(value.get_ref<const std::string&>());
  if (!value.is_number()) return {};
  // Halves go to the even neighbour in the default rounding mode: 99.8 gives 100, 2.5 gives 2.
  double number = std::nearbyint(value.get<double>());  // exact for every integer that can pass
  // The range is checked before the cast, which is undefined for a double that doesn't fit an int.
  // NaN fails both comparisons and gives none.
  return number >= INT32_MIN && number <= INT32_MAX ? std::optional(int(number)) : std::nullopt;
}

int DictionaryExtensions::AsInt(const Value& dict, std::string_view key, int fallback) {
  auto* value = FindOrWarn(dict, key);
  return value ? ToInt(*value).value_or(fallback) : fallback;
}

float DictionaryExtensions::AsFloat(const Value& dict, std::string_view key, float fallback) {
  auto* value = FindOrWarn(dict, key);
  if (!value) return fallback;
  if (value->is_boolean()) return value->get<bool>();
  if (value->is_number()) return value->get<float>();
  return value->is_string() ? ParseNumber<float>(value->get<std::string>()).value_or(fallback) : fallback;
}

std::optional<int> DictionaryExtensions::AsNullableInt(const Value& dict, std::string_view key,
                                                       std::optional<int> fallback) {
  auto* value = FindOrWarn(dict, key);
  if (!value) return fallback;
  // Going through the text lets 7.0 pass, as it is written "7", while true becomes "True" and
  // gives none.
  auto number = ParseNumber<int>(TextForm(*value));
  if (!number) engine::LogWarning("Error parsing data: {}", key);
  return number;
}

const JsonValue& DictionaryExtensions::AsList(const Value& dict, std::string_view key) {
  return Typed(dict, key, Value::value_t::array);
}
const JsonValue& DictionaryExtensions::AsDictionary(const Value& dict, std::string_view key) {
  return Typed(dict, key, Value::value_t::object);
}

std::string DictionaryExtensions::TextForm(const Value& value) {
  if (value.is_null()) return "";
  if (value.is_string()) return value.get<std::string>();
  if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
  if (!value.is_number_float()) return engine::JsonText(value);
  // 15 significant digits hide the noise of binary fractions: 0.1 + 0.2 is written 0.3. Large
  // values get an exponent, so 1e20 ends up as 1E+20.
  std::string text = fmt::format("{:.15g}", value.get<double>());
  std::replace(text.begin(), text.end(), 'e', 'E');
  return text;
}
