// Triangles of one texture, in the space of the object that draws them.
#pragma once
#include <vector>

#include "engine/scene/Geometry.h"

namespace engine {

struct Vertex {
  Vec2 position;
  Vec2 uv;         // 0 to 1 over the texture, from its upper left corner
  Color color;     // times the texture's; added light has an alpha of 0 once it is premultiplied (see `glow`)
  float glow = 0;  // 0 covers what lies below, 1 is added to it as light
};

class Mesh {
 public:
  void Clear() {
    vertices.clear();
    indices.clear();
    face = 0;
  }
  int AddVertex(Vec2 position, Vec2 uv, Color color, float glow = 0) {
    vertices.push_back({position, uv, color, glow});
    return int(vertices.size()) - 1;
  }
  void AddTriangle(int a, int b, int c) { indices.insert(indices.end(), {a, b, c}); }
  // uv runs from the upper left corner, so its y grows downwards.
  void AddQuad(Rect place, Rect uv, Color top, Color bottom, float glow = 0) {
    int a = AddVertex({place.x, place.Top()}, {uv.x, uv.y}, top, glow);
    AddVertex({place.Right(), place.Top()}, {uv.Right(), uv.y}, top, glow);
    AddVertex({place.Right(), place.y}, {uv.Right(), uv.Top()}, bottom, glow);
    AddVertex({place.x, place.y}, {uv.x, uv.Top()}, bottom, glow);
    AddTriangle(a, a + 1, a + 2);
    AddTriangle(a, a + 2, a + 3);
  }

  std::vector<Vertex> vertices;
  std::vector<int> indices;
  std::size_t face = 0;  // the index at which edges and shadows end: materials shine on what follows
};

}  // namespace engine
