// Names that are the same whether their letters are capital or small. Only A to Z count, in every language.
#pragma once
#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

constexpr char ToLower(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + ('a' - 'A')) : letter; }

inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) letter = ToLower(letter);
  return lower;
}

inline bool IsSameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return ToLower(x) == ToLower(y); });
}

}  // namespace engine
