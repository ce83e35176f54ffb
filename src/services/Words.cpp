/*
 * Tidies and limits the texts that players send: Cut shortens them, CheckNote refuses them.
 */
#include "services/Words.h"

#include <algorithm>

#include "engine/base/Letters.h"
#include "services/Call.h"

namespace services {

std::string Cut(const std::string& text, std::size_t letters) {
  // A text of spaces only gives npos, which min turns into an empty rest.
  std::string cut(engine::FirstLetters(text.substr(std::min(text.find_first_not_of(' '), text.size())), letters));
  // Without the cast, bytes of UTF-8 letters could be negative and turn into spaces.
  std::ranges::replace_if(
      cut, [](char byte) { return std::uint8_t(byte) < ' '; }, ' ');
  return cut.substr(0, cut.find_last_not_of(' ') + 1);
}

void CheckNote(const std::string& note) {
  constexpr std::size_t kLongest = 2'000;
  if (note.size() > kLongest) throw ServiceError(400, "a note to others is too long");
}

}  // namespace services
