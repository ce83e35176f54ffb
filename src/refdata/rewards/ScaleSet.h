// Ranges of a whole number (a level, a rank, a count of pieces), each with a factor.
#pragma once
#include <vector>

struct ScaleSetEntry {
  int m_lowerBound = 0;  // both bounds belong to the range
  int m_upperBound = 0;
  float m_scalar = 0;
  bool HasMatchingBounds(const ScaleSetEntry& entry) const {
    return m_lowerBound == entry.m_lowerBound && m_upperBound == entry.m_upperBound;
  }
};

class ScaleSet {
 public:
  ScaleSet() = default;
  ScaleSet(std::initializer_list<ScaleSetEntry> entries) {
    for (auto& entry : entries) AddEntry(entry);
  }
  // Entries stay in the order of their lower bounds; of equal ones the one added last comes first.
  void AddEntry(const ScaleSetEntry& entry);
  const std::vector<ScaleSetEntry>& GetOrderedEntries() const { return m_entries; }

  // None when no range holds the value; of two that do, the one that begins lower.
  const ScaleSetEntry* GetEntryForBoundsValue(int boundsValue) const;
  float GetScalarForBoundsValue(int boundsValue, float fallbackScalar) const;
  const ScaleSetEntry* GetEntryForScalarValue(float entryValue) const;  // the first with exactly this factor
  int GetHighestBounds() const;                                         // at least 0

  // The same set without gaps or overlaps: every range reaches up to the next one, the outer ones without end.
  ScaleSet CreateOrderedSafeSet() const;

 private:
  std::vector<ScaleSetEntry> m_entries;
};
