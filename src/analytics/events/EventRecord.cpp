/*
 * Gathers the messages of failed rules into an event's validation record, and turns JSON text into
 * plain ASCII.
 */
#include "analytics/events/EventRecord.h"

#include "engine/base/Letters.h"

namespace Tallix {

LogValidation& LogValidation::addClientErrorMessage(std::string_view message) {
  valid_on_client = false;
  // A first "A" stays "A", and a following "B" makes it "A, B".
  client_error_message = (client_error_message ? *client_error_message + ", " : "") + std::string(message);
  return *this;
}

std::string ToAscii(std::string_view json) {
  constexpr std::pair<std::string_view, std::string_view> kEscaped[] = {
      {"\xC2\x85", "\\u0085"}, {"\xE2\x80\xA8", "\\u2028"}, {"\xE2\x80\xA9", "\\u2029"}};
  std::string ascii;
  ascii.reserve(json.size());
  while (!json.empty()) {
    std::size_t length = 1;
    if (static_cast<unsigned char>(json[0]) < 128) {
      // Takes in the bytes up to the next one that begins a letter, so that a character of several
      // bytes gives one "?" and not several.
      ascii += json[0];
    } else {
      while (length < json.size() && !engine::BeginsLetter(json[length])) ++length;
      std::string_view text = "?";
      for (auto& [character, escape] : kEscaped)
        if (json.substr(0, length) == character) text = escape;
      ascii += text;
    }
    json.remove_prefix(length);
  }
  return ascii;
}

}  // namespace Tallix
