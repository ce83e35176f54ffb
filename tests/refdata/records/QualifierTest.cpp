/*
 * Checks how a Qualifier judges a fact against its own value of the same type, one comparison
 * after another, and how it hands the question to a level gate instead. The gate is asked through
 * a static function that all qualifiers share, so a test that sets it has to clear it again.
 */
#include <cmath>
#include <gtest/gtest.h>

#include "refdata/records/Qualifier.h"

using enum QualifierComparison;

TEST(Qualifier, ComparesOnlyWithTheValueOfTheFactsOwnType) {
  // All four values are set at once, so a mix-up of types would change some answer below.
  Qualifier qualifier{.intValue = 5, .floatValue = 1, .boolValue = true, .stringValue = "Android"};
  struct {
    QualifierComparison comparison;
    bool four, five, six;    // whole numbers
    // Equality allows a small difference: 1.0005 equals 1, but 0.998 doesn't. Below and Above
    // compare exactly, so 1.0005 is both Equal and Above, yet not BelowOrEqual. NaN passes
    // NotEqual alone.
    bool less, nearly, nan;  // 0.998, 1.0005 and no number
    // Truth values pass under Equal alone; even NotEqual is false for both.
    bool yes, no;            // true and false
    // Case doesn't matter, and a missing text counts as different from a given one.
    bool same, other, none;  // "android", "ios" and no text
  } cases[] = {
      {Invalid, false, false, false, false, false, false, false, false, false, false, false},
      {QualifierComparison(1), false, false, false, false, false, false, false, false, false, false, false},
      {Below, true, false, false, true, false, false, false, false, false, false, false},
      {BelowOrEqual, true, true, false, true, false, false, false, false, false, false, false},
      {Equal, false, true, false, false, true, false, true, false, true, false, false},
      {AboveOrEqual, false, true, true, false, true, false, false, false, false, false, false},
      {Above, false, false, true, false, true, false, false, false, false, false, false},
      {NotEqual, true, false, true, true, false, true, false, false, false, true, true},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.comparison));
    qualifier.comparisonFunction = c.comparison;
    EXPECT_EQ(qualifier.EvaluateInt(4), c.four);
    EXPECT_EQ(qualifier.EvaluateInt(5), c.five);
    EXPECT_EQ(qualifier.EvaluateInt(6), c.six);
    EXPECT_EQ(qualifier.EvaluateFloat(0.998f), c.less);
    EXPECT_EQ(qualifier.EvaluateFloat(1.0005f), c.nearly);
    EXPECT_EQ(qualifier.EvaluateFloat(NAN), c.nan);
    EXPECT_EQ(qualifier.EvaluateBool(true), c.yes);
    EXPECT_EQ(qualifier.EvaluateBool(false), c.no);
    EXPECT_EQ(qualifier.EvaluateString("android"), c.same);
    EXPECT_EQ(qualifier.EvaluateString("ios"), c.other);
    EXPECT_EQ(qualifier.EvaluateString({}), c.none);
  }
  EXPECT_TRUE(Qualifier{.comparisonFunction = Equal}.EvaluateString({})) << "no text is no text";
  // An empty text isn't the same as none.
  EXPECT_FALSE(Qualifier{.comparisonFunction = Equal}.EvaluateString(""));
}

TEST(Qualifier, AsksTheLevelGateThatItNames) {
  Qualifier qualifier{.comparisonFunction = LevelGate, .stringValue = "goals"};
  // Without a function to ask, the gate counts as open.
  EXPECT_TRUE(qualifier.EvaluateString("anything"));
  Qualifier::IsLevelGateOpen = [](const std::string& gate) { return gate != "goals"; };
  EXPECT_FALSE(qualifier.EvaluateString("anything"));
  // The gate alone decides; neither the fact nor its type plays a part.
  EXPECT_FALSE(qualifier.EvaluateInt(100));
  qualifier.stringValue = "shop";
  EXPECT_TRUE(qualifier.EvaluateString({}));
  // The function is static and would otherwise answer for later tests as well.
  Qualifier::IsLevelGateOpen = {};
}
