// Draws what is seen. All of it comes in its order, from the back.
#pragma once
#include <span>

#include "engine/card/Look.h"

namespace engine {

class Display;

// Wherever the display's picture no longer holds.
void PaintDamaged(Display& display, std::span<const Seen> all);

enum class Below { Black, Nothing, Ground };  // the ground is there already
void PaintArea(Display& display, const Area& area, std::span<const Seen> all, Below below);

}  // namespace engine
