/*
 * Copies a template in one pass, putting values in place of numbered braces; what is inserted
 * isn't scanned again, so braces in it stay.
 */
#include "core/TemplateText.h"

#include <charconv>

std::optional<std::string> FillTemplate(std::string_view text, std::initializer_list<std::string_view> values) {
  std::string filled;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const char c = text[at];
    if (c != '{' && c != '}') {
      filled += c;
    } else if (at + 1 < text.size() && text[at + 1] == c) {
      filled += c;
      ++at;
    } else {
      const auto end = text.find('}', at);
      std::size_t number = 0;
      if (c == '}' || end == text.npos) return {};
      const auto read = std::from_chars(text.data() + at + 1, text.data() + end, number);
      // The number must fill the braces exactly: "{1x}" and "{}" fail, and with two values so does
      // "{2}".
      if (read.ec != std::errc() || read.ptr != text.data() + end || number >= values.size()) return {};
      filled += values.begin()[number];
      at = end;
    }
  }
  return filled;
}
