/*
 * Reads a date kept as text, first as a number of ticks, then as a written date, and logs an error
 * either way.
 */
#include "economy/inventory/MetadataItem.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

engine::DateTime MetadataItem::GetTraitDateTime(std::string_view traitName) const {
  const std::string text = GetTraitString(traitName);
  if (const auto ticks = engine::ReadNumber<std::int64_t>(text)) {
    engine::LogError("Error inventory trait stored as long");
    return engine::DateTime(*ticks);
  }
  engine::LogError("Error inventory trait stored as DateTime string");
  // Text that is neither gives DateTime::Min().
  return engine::DateTime::Parse(text).value_or(engine::DateTime::Min());
}
