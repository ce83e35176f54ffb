// Random identities that are written into requests, events and files.
#pragma once
#include <string>

namespace engine {

// A fresh one, such as "0f8fad5b-d9cb-469f-a165-70867728950e". Its draws are its own: a test that scripts the game's
// random draws doesn't meet them.
std::string NewGuid();

}  // namespace engine
