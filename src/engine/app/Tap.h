// A player's finger, for pictures of what opens by a tap.
#pragma once
#include <string>

#include "engine/app/MainLoop.h"

namespace engine {

// Objects are named as in a scene file: "Menu" or "Tabs/Sounds".
bool IsInSight(MainLoop& loop, const std::string& object);
bool Tap(MainLoop& loop, const std::string& object);  // in its middle; false when it isn't in sight

}  // namespace engine
