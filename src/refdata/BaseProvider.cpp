/*
 * Passes a loaded chunk to the callback as text, bytes or tables already read. The last two forms
 * are put in place first and then go through ProcessData with an empty text.
 */
#include "refdata/BaseProvider.h"

#include "engine/base/Log.h"

bool BaseProvider::LoadData(const OnDataLoaded& onDataLoaded, bool asyncLoad) {
  return asyncLoad ? LoadDataAsync(onDataLoaded) : LoadData(onDataLoaded);
}

void BaseProvider::ProcessData(std::string rawData, bool success, bool isPartial, const OnDataLoaded& onDataLoaded) {
  m_data = std::move(rawData);
  engine::Guard("Merging reference data", [&] { onDataLoaded(success, *this, isPartial); });
}

void BaseProvider::ProcessBytes(std::string rawBytes, bool success, bool isPartial, const OnDataLoaded& onDataLoaded) {
  m_bytes = std::move(rawBytes);
  ProcessData({}, success, isPartial, onDataLoaded);
}

void BaseProvider::ProcessTables(FreshTables tables, bool isPartial, const OnDataLoaded& onDataLoaded) {
  m_tables = std::move(tables);
  // Only absent tables count as a failure here; a null model is still present and is left for the
  // merge to judge.
  ProcessData({}, m_tables.has_value(), isPartial, onDataLoaded);
}

bool BaseProvider::Refuse(const OnDataLoaded& onDataLoaded) {
  if (onDataLoaded) onDataLoaded(false, *this, false);
  return false;
}
