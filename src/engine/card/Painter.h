// Draws what is seen. All of it comes in its order, from the back.
#pragma once
#include <span>

#include "engine/card/Look.h"

namespace engine {

class Display;

// Paints what has changed since the display's last picture. False when that can't be seen.
bool PaintDamaged(Display& display, std::span<const Seen> all);

enum class Below { Black, Nothing, Ground };  // the ground is there already
void PaintArea(Display& display, const Area& area, std::span<const Seen> all, Below below);

}  // namespace engine
