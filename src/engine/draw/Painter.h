// Draws what canvases have made, in a part of the picture.
#pragma once
#include <span>

#include "engine/draw/Ground.h"

namespace engine {

class Display;

// From the back. Without a ground that is there already, the area is black where nothing covers it.
void PaintArea(Display& display, const Area& area, std::span<const Seen> all, bool hasGround);

}  // namespace engine
