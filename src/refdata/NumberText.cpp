/*
 * Turns numbers in human notation into values. ParseReal peels off brackets, sign and currency
 * sign from the outside in, drops the grouping commas and leaves the conversion to ReadNumber.
 * ParseInt knows none of this and merely trims.
 */
#include "refdata/NumberText.h"

#include <string>

#include "engine/base/Text.h"

using engine::Trim;

namespace {

constexpr std::string_view kCurrencySign = "\u00a4";  // of no country

bool TakeStart(std::string_view& text, std::string_view start) {
  if (!text.starts_with(start)) return false;
  text = Trim(text.substr(start.size()));
  return true;
}
bool TakeEnd(std::string_view& text, std::string_view end) {
  if (!text.ends_with(end)) return false;
  text = Trim(text.substr(0, text.size() - end.size()));
  return true;
}

template <class Number>
std::optional<Number> ParseReal(std::string_view text) {
  text = Trim(text);
  bool inBrackets = text.starts_with('(') && text.ends_with(')');
  if (inBrackets) text = Trim(text.substr(1, text.size() - 2));
  // Tried here and again after the sign, so the currency sign may stand outside or inside it.
  TakeStart(text, kCurrencySign) || TakeEnd(text, kCurrencySign);
  bool isNegative = inBrackets;
  // Brackets already mean minus, so no sign is looked for within them and "(-12)" is refused
  // below.
  if (!inBrackets && !TakeStart(text, "+") && !TakeEnd(text, "+"))
    isNegative = TakeStart(text, "-") || TakeEnd(text, "-");
  TakeStart(text, kCurrencySign) || TakeEnd(text, kCurrencySign);
  // What is left starts with a digit or the point, and commas stand before the point only.
  if (text.empty() || text.find_first_not_of("0123456789.,eE+-") != text.npos || text[0] == '-' || text[0] == ',')
    return {};
  std::string digits;
  // "1,200.5" becomes "1200.5". Without a point find gives npos and all commas go; a comma behind
  // the point stays for ReadNumber to judge.
  for (std::size_t i = 0; i < text.size(); ++i)
    if (text[i] != ',' || i > text.find('.')) digits += text[i];
  auto number = engine::ReadNumber<Number>(digits);
  return number && isNegative ? -*number : number;
}

}  // namespace

std::optional<int> ParseInt(std::string_view text) { return engine::ReadNumber<int>(Trim(text)); }
std::optional<float> ParseFloat(std::string_view text) { return ParseReal<float>(text); }
std::optional<double> ParseDouble(std::string_view text) { return ParseReal<double>(text); }
