// What players send for others to see. No game has to carry a book.
#pragma once
#include <string>

namespace services {

// So many letters of it, in one line.
std::string Cut(const std::string& text, std::size_t letters);
inline constexpr std::size_t kSenderLetters = 40, kTextLetters = 200;  // of a message: more than an inbox can show
// What games note for each other may carry prizes, so it is taken whole or not at all: throws a ServiceError.
void CheckNote(const std::string& note);

}  // namespace services
