// From plain texts to values and back, in one place.
#pragma once
#include <charconv>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

constexpr std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n\v\f";
  const auto first = text.find_first_not_of(kBlanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

// None unless all of the text is a number that fits. It may begin with a plus.
template <class Number>
std::optional<Number> ReadNumber(std::string_view text) {
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// "1,234,567"
inline std::string GroupThousands(std::int64_t number) {
  std::string text = std::to_string(number);
  for (int at = int(text.size()) - 3, first = number < 0; at > first; at -= 3) text.insert(std::size_t(at), 1, ',');
  return text;
}

}  // namespace engine
