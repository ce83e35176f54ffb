// JSON in and out, for replies and files that may hold anything: what can't be read becomes one log line and nothing.
#pragma once
#include <optional>
#include <string>

#include "core/VexoLogger.h"
#include "engine/base/JsonValue.h"

class JSONHelper {
 public:
  // Ask for a std::optional of a record where it matters whether there was one.
  template <class T>
  static T Parse(std::optional<std::string> jsonString) {
    if (!jsonString || jsonString->size() < 2) return T{};
    try {
      return engine::FromJson<T>(*std::move(jsonString));
    } catch (const engine::JsonError& error) {
      VexoLogger::LogWarning(std::string("Invalid JSON:") + error.what());
      return T{};
    }
  }

  // Maps, lists and plain values as they come; null when there is nothing to read.
  static engine::JsonValue ParseLegacy(const std::optional<std::string>& jsonString);

  template <class T>
  static std::string ToJson(const T& value) {
    return engine::ToJson(value);
  }
};
