// Cuts triangles at the edges of masks. It costs less than telling the graphics card, which would end a batch.
#pragma once
#include <functional>
#include <vector>

#include "engine/card/Shape.h"
#include "engine/scene/Geometry.h"

namespace engine {

// A rectangle on the screen, in the pixels of ScreenVertex; its round corners as a few straight edges. `find` tells
// where a point of it lies there.
std::vector<Vec2> MakeOutline(Rect rect, float corner, const std::function<Vec2(Vec2)>& find);

void ClipTriangles(std::vector<ScreenVertex>& vertices, std::vector<int>& indices, const std::vector<Vec2>& outline);

bool IsInside(Vec2 point, const std::vector<Vec2>& outline);

}  // namespace engine
