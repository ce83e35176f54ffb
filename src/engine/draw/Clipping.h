// Cuts triangles at the edges of masks. It costs less than telling the graphics card, which would end a batch.
#pragma once
#include <vector>

#include "engine/card/Display.h"

namespace engine {

class Canvas;
class Mask;

// The mask's rectangle on the screen, in the pixels of ScreenVertex; its corners as a few straight edges.
std::vector<Vec2> MakeOutline(const Mask& mask, const Canvas& canvas);

void ClipTriangles(std::vector<ScreenVertex>& vertices, std::vector<int>& indices, const std::vector<Vec2>& outline);

bool IsInside(Vec2 point, const std::vector<Vec2>& outline);

}  // namespace engine
