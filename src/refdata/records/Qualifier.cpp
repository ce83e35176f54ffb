/*
 * Holds a fact from the caller against the configured value of the same type. Numbers go through
 * one shared switch over the comparison, while bools and texts accept fewer comparisons and have
 * their own. A comparison that doesn't suit the type makes the condition false instead of raising
 * an error.
 */
#include "refdata/records/Qualifier.h"

#include <cmath>

#include "engine/base/Letters.h"

JSON_FIELDS(Qualifier, comparisonFunction, intValue, floatValue, boolValue, stringValue)
JSON_FIELDS(UserQualifier, comparisonData)
JSON_FIELDS(ItemQualifier, comparisonData)

std::function<bool(const std::string&)> Qualifier::IsLevelGateOpen;

// Both values have the same type, which picks the int or the float rules.
template <class Number>
static bool Compare(QualifierComparison comparison, Number value, Number configured) {
  using enum QualifierComparison;
  switch (comparison) {
    case Below:
      return QualifierComparisons::Below(value, configured);
    case BelowOrEqual:
      return QualifierComparisons::EqualOrBelow(value, configured);
    case Equal:
      return QualifierComparisons::Equal(value, configured);
    case AboveOrEqual:
      return QualifierComparisons::EqualOrAbove(value, configured);
    case Above:
      return QualifierComparisons::Above(value, configured);
    case NotEqual:
      return !QualifierComparisons::Equal(value, configured);
    // Invalid and LevelGate end here, so a number never meets them.
    default:
      return false;
  }
}

bool Qualifier::EvaluateInt(int value) const { return Compare(comparisonFunction, value, intValue); }
bool Qualifier::EvaluateFloat(float value) const { return Compare(comparisonFunction, value, floatValue); }
// Only Equal counts; NotEqual is false for either value. To ask for false, configure Equal with
// boolValue false.
bool Qualifier::EvaluateBool(bool value) const {
  return comparisonFunction == QualifierComparison::Equal && value == boolValue;
}

bool Qualifier::EvaluateString(const std::optional<std::string>& value) const {
  switch (comparisonFunction) {
    case QualifierComparison::Equal:
      return QualifierComparisons::Equal(value, stringValue);
    case QualifierComparison::NotEqual:
      return !QualifierComparisons::Equal(value, stringValue);
    case QualifierComparison::LevelGate:
      // The value passed in plays no part; stringValue is the name of the gate. The first test is
      // needed because calling an empty std::function throws.
      return !IsLevelGateOpen || IsLevelGateOpen(stringValue.value_or(""));
    default:
      return false;
  }
}

// The ordering rules have no such tolerance: 5.0005 against 5 is Equal and also Above, but not
// BelowOrEqual.
bool QualifierComparisons::Equal(float v, float c) { return std::abs(c - v) < 0.001f; }

bool QualifierComparisons::Equal(const std::optional<std::string>& v, const std::optional<std::string>& c) {
  // Two missing texts are equal, but a missing one differs from an empty one, so NotEqual holds
  // between those.
  if (!v || !c) return !v && !c;
  return engine::IsSameName(*v, *c);
}
