/*
 * Turns hexadecimal colour texts into components from 0 to 1: the length of the text decides the
 * form, then each part is parsed by itself.
 */
#include "spare/StringExtensions.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

float StringExtensions::ColorComponentFrom(std::string_view self, std::size_t start, std::size_t length) {
  std::string digits(self.substr(start, length));
  // A single digit stands for itself twice: "8" becomes "88", which is 136 of 255.
  if (length != 2) digits += digits;
  unsigned value = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  // Parsing stops at the first bad character without an error, so "1G" is only caught by the end
  // position.
  if (error != std::errc() || end != digits.data() + digits.size()) {
    throw std::invalid_argument("\"" + std::string(self) + "\" is no colour");
  }
  return float(value) / 255;
}

engine::Color StringExtensions::ColorFromHexString(std::string_view self) {
  std::string digits(self);
  digits.erase(std::remove(digits.begin(), digits.end(), '#'), digits.end());
  bool hasAlpha = digits.size() == 4 || digits.size() == 8;
  std::size_t length = digits.size() <= 4 ? 1 : 2;
  if (!hasAlpha && digits.size() != 3 && digits.size() != 6) return {0, 0, 0, 0};
  auto part = [&](std::size_t index) { return ColorComponentFrom(digits, index * length, length); };
  // Alpha comes first in the text but last in the colour.
  return hasAlpha ? engine::Color{part(1), part(2), part(3), part(0)} : engine::Color{part(0), part(1), part(2), 1};
}
