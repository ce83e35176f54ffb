/*
 * Parses text into an untyped value; text that is missing or under two characters gives null
 * without a log line.
 */
#include "core/JSONHelper.h"

engine::JsonValue JSONHelper::ParseLegacy(const std::optional<std::string>& jsonString) {
  if (!jsonString || jsonString->size() < 2) return nullptr;
  try {
    return engine::ParseJsonValue(*jsonString);
  } catch (const engine::JsonError&) {
    VexoLogger::Log("Invalid JSON:" + *jsonString, VexoLogger::Warning);
    return nullptr;
  }
}
