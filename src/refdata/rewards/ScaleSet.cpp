#include "refdata/rewards/ScaleSet.h"

#include <algorithm>
#include <limits>

void ScaleSet::AddEntry(const ScaleSetEntry& entry) {
  auto place = std::find_if(m_entries.rbegin(), m_entries.rend(),
                            [&](auto& other) { return other.m_lowerBound < entry.m_lowerBound; });
  m_entries.insert(place.base(), entry);
}

const ScaleSetEntry* ScaleSet::GetEntryForBoundsValue(int boundsValue) const {
  for (auto& entry : m_entries)
    if (entry.m_lowerBound <= boundsValue && boundsValue <= entry.m_upperBound) return &entry;
  return nullptr;
}

float ScaleSet::GetScalarForBoundsValue(int boundsValue, float fallbackScalar) const {
  auto* entry = GetEntryForBoundsValue(boundsValue);
  return entry ? entry->m_scalar : fallbackScalar;
}

const ScaleSetEntry* ScaleSet::GetEntryForScalarValue(float entryValue) const {
  for (auto& entry : m_entries)
    if (entry.m_scalar == entryValue) return &entry;
  return nullptr;
}

int ScaleSet::GetHighestBounds() const {
  int highest = 0;
  for (auto& entry : m_entries) highest = std::max(highest, entry.m_upperBound);
  return highest;
}

ScaleSet ScaleSet::CreateOrderedSafeSet() const {
  constexpr int kLowest = std::numeric_limits<int>::min(), kHighest = std::numeric_limits<int>::max();
  ScaleSet safe;
  safe.m_entries = m_entries;
  for (std::size_t i = 0; i < safe.m_entries.size(); ++i) {
    if (i == 0) safe.m_entries[i].m_lowerBound = kLowest;
    const int next = i + 1 < m_entries.size() ? m_entries[i + 1].m_lowerBound : kHighest;
    safe.m_entries[i].m_upperBound = i + 1 < m_entries.size() && next > kLowest ? next - 1 : next;
  }
  return safe;
}
