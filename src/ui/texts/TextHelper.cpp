/*
 * Turns numbers into short texts. AbbreviateWithThousandsThreshold does the cutting and adds the
 * suffix; CondenseString and AbbreviateQuantityWhenPossible choose its decimal places by the size
 * of the number, which GetNumberOfTrailingZeros measures.
 */
#include "ui/texts/TextHelper.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "engine/base/Text.h"

int NumberTexts::GetNumberOfTrailingZeros(float number) {
  int count = 0;
  // Infinity divided by 10 stays infinity, so without the second check the loop would never end.
  for (; number > 10 && std::isfinite(number); number /= 10) ++count;
  return count;
}

std::string NumberTexts::ToUpperFirstCharacter(std::string source) {
  // Changes plain a to z only; a letter of several bytes stays as it is.
  if (!source.empty() && source[0] >= 'a' && source[0] <= 'z') source[0] += 'A' - 'a';
  return source;
}

std::string NumberTexts::AbbreviateWithThousandsThreshold(double quantity, double thousandsThreshold,
                                                          int truncatedDecimalPlaces, int defaultDecimalPlaces) {
  double unit = 1;
  const char* suffix = "";
  if (quantity >= 1e9) {
    unit = 1e9, suffix = "B";
  } else if (quantity >= 1e6) {
    unit = 1e6, suffix = "M";
  } else if (quantity >= thousandsThreshold) {
    unit = 1e3, suffix = "K";
  }
  // For 12,345,678 and two places: times 100 and divided by a million is 1234.56, cut to 1234, and
  // divided by 100 is 12.34.
  double places = std::pow(10., unit == 1 ? defaultDecimalPlaces : truncatedDecimalPlaces);
  // Divided last, since 2.3 has no exact form and would be cut to 2.29.
  return fmt::format("{:.15G}{}", std::trunc(quantity * places / unit) / places, suffix);
}

std::string NumberTexts::AddSpaceToThousands(float quantity) {
  std::string text = fmt::format("{:.7G}", quantity), spaced;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // Counted from the end: "1234567" gets a space where 6 and where 3 digits are left.
    if (i && (text.size() - i) % 3 == 0) spaced += "\u2009";
    spaced += text[i];
  }
  return spaced;
}

std::string NumberTexts::AddThousandsSeperators(std::int64_t amount) { return engine::GroupThousands(amount); }

std::string NumberTexts::GetRanking(int rank) {
  std::string text = std::to_string(rank);
  // 21 gives "21st", but 11 and 111 end with the teen and give "th".
  auto ends = [&](const char* digit, const char* teen) { return text.ends_with(digit) && !text.ends_with(teen); };
  return text + (ends("1", "11") ? "st" : ends("2", "12") ? "nd" : ends("3", "13") ? "rd" : "th");
}

std::string TextHelper::CondenseString(double quantity) {
  // Two places start above a million: 1,230,000 counts 6 and gives "1.23M", while 12,345 counts 4
  // and gives "12K".
  return AbbreviateWithThousandsThreshold(quantity, 10000, GetNumberOfTrailingZeros(float(quantity)) > 5 ? 2 : 0, 0);
}

std::string TextHelper::UnderscoresToSpaces(std::string input) {
  std::ranges::replace(input, '_', ' ');
  return input;
}

std::string Casual::TextHelper::AbbreviateQuantityWhenPossible(float quantity) {
  int zeros = GetNumberOfTrailingZeros(quantity);
  // Up to 100 the number keeps its decimals, so 99.5 stays "99.5".
  if (zeros < 2) return fmt::format("{:.7G}", quantity);
  return AbbreviateWithThousandsThreshold(quantity, 10000, zeros == 2 ? 1 : 0, 0);
}
