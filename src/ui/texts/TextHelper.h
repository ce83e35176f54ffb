// Numbers as short texts: 12.5M, 1,234,567, 2nd. The decimal point is always ".".
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// What the framework's helper and the game's own have in common.
class NumberTexts {
 public:
  // How often it can be divided by 10 while it is above 10: 100 once, 101 twice.
  static int GetNumberOfTrailingZeros(float number);
  static std::string ToUpperFirstCharacter(std::string source);
  // "12.34M" for 12,345,678 and two places. They are cut, not rounded; below the threshold the default places hold.
  static std::string AbbreviateWithThousandsThreshold(double quantity, double thousandsThreshold,
                                                      int truncatedDecimalPlaces, int defaultDecimalPlaces);
  static std::string AddSpaceToThousands(float quantity);          // thin spaces
  static std::string AddThousandsSeperators(std::int64_t amount);  // "1,234,567"
  static std::string GetRanking(int rank);                         // "1st"
};

class TextHelper : public NumberTexts {
 public:
  static std::string CondenseString(double quantity);  // 9999, 10K, 1.23M
  static std::string UnderscoresToSpaces(std::string input);
};

namespace Casual {
class TextHelper : public NumberTexts {
 public:
  static std::string AbbreviateQuantityWhenPossible(float quantity);
};
}  // namespace Casual
