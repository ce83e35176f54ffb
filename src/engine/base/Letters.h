// Letters: whether they are capital or small, and how many there are where one takes several bytes (UTF-8).
#pragma once
#include <algorithm>
#include <string>
#include <string_view>

namespace engine {

// ---------- capital or small: only A to Z count, in every language
constexpr char ToLower(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + ('a' - 'A')) : letter; }

inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (char& letter : lower) letter = ToLower(letter);
  return lower;
}

inline bool IsSameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return ToLower(x) == ToLower(y); });
}

// ---------- in all languages
constexpr bool BeginsLetter(char byte) { return (byte & 0xC0) != 0x80; }

inline std::size_t CountLetters(std::string_view text) {
  return std::size_t(std::ranges::count_if(text, BeginsLetter));
}

// As much of the text as has so many letters. Its first byte begins one, also in a damaged text.
inline std::string_view FirstLetters(std::string_view text, std::size_t count) {
  std::size_t end = 0;
  while (end < text.size() && ((end > 0 && !BeginsLetter(text[end])) || count-- > 0)) ++end;
  return text.substr(0, end);
}

}  // namespace engine
