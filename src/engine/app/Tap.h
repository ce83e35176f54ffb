// A player's finger, for pictures of what opens by a tap.
#pragma once
#include <string>

#include "engine/app/MainLoop.h"

namespace engine {

// Taps the middle of an object, named as in a scene file ("Menu" or "Tabs/Sounds"). False when it can't be seen.
bool Tap(MainLoop& loop, const std::string& object);

}  // namespace engine
