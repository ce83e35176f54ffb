// Draws what canvases have made, in a part of the picture.
#pragma once
#include <span>

#include "engine/draw/Ground.h"

namespace engine {

class Display;

enum class Below { Black, Nothing, Ground };  // the ground is there already

// From the back.
void PaintArea(Display& display, const Area& area, std::span<const Seen> all, Below below);

}  // namespace engine
