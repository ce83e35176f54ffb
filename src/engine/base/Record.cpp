/*
 * Finds record fields by name and appends texts and real numbers to a growing JSON string, for the
 * templates that read and write records.
 */
#include "engine/base/Record.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace engine {

const JsonField* FindJsonField(std::span<const JsonField> fields, std::string_view name, std::size_t& next) {
  if (next < fields.size() && fields[next].name == name) return &fields[next++];
  // Out of order, the search starts over: with fields a, b, c, finding c sets `next` to 3, and a
  // later a is still found and sets it to 1. A miss leaves `next` alone.
  for (std::size_t i = 0; i < fields.size(); ++i) {
    if (fields[i].name != name) continue;
    next = i + 1;
    return &fields[i];
  }
  return nullptr;
}

void WriteJsonText(std::string& out, std::string_view text) {
  out += '"';
  for (char c : text) {
    switch (c) {
      case '"':
        out += "\\\"";
        break;
      case '\\':
        out += "\\\\";
        break;
      case '\n':
        out += "\\n";
        break;
      case '\r':
        out += "\\r";
        break;
      case '\t':
        out += "\\t";
        break;
      case '\b':
        out += "\\b";
        break;
      case '\f':
        out += "\\f";
        break;
      default:
        // The cast keeps bytes from 128 up from counting as negative, so UTF-8 passes through
        // unchanged.
        if (static_cast<unsigned char>(c) < 32) {
          out += fmt::format("\\u{:04x}", int(c));
        } else {
          out += c;
        }
    }
  }
  out += '"';
}

template <class Real>
static void WriteReal(std::string& out, Real number) {
  if (!std::isfinite(number)) return void(out += '0');  // JSON has no word for these
  char text[40];
  auto end = std::to_chars(text, text + sizeof text, number).ptr;
  std::string_view written(text, end - text);
  out += written;
  // 5 is written as "5" and becomes "5.0", while 1e+30 already shows that it is real.
  if (written.find_first_of(".e") == std::string_view::npos) out += ".0";
}
void WriteJsonNumber(std::string& out, double number) { WriteReal(out, number); }
void WriteJsonNumber(std::string& out, float number) { WriteReal(out, number); }

}  // namespace engine
