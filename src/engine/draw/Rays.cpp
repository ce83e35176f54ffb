/*
 * Fills a mesh with wedges of light around the middle of the rectangle, each as wide as the gap
 * after it. A ray is four rings of four corners, joined by three strips: a soft edge, the lit
 * inside and another soft edge.
 */
#include "engine/draw/Rays.h"

#include <array>
#include <cmath>

namespace engine {

COMPONENT_FIELDS(Rays, m_count)

void Rays::OnFillMesh(Mesh& mesh) {
  const float wedge = float(M_PI) / float(std::max(m_count, 1));
  for (int ray = 0; ray < m_count; ++ray) FillRay(mesh, 2 * wedge * float(ray), 2 * wedge * float(ray) + wedge);
}

void Rays::FillRay(Mesh& mesh, float begin, float end) const {
  struct Ring {
    float way, light;  // shares
  };
  constexpr std::array kRings{Ring{1, 0}, Ring{0.55f, 0.5f}, Ring{0.1f, 1}, Ring{0, 1}};
  constexpr float kSoft = 1.2f;  // how far its edges are blurred to each side
  const Rect rect = GetRect();
  const float reach = std::min(rect.width, rect.height) / 2;
  const Color bright = GetColorAt(0.5f);

  int before = 0;  // the first corner of the last ring
  for (const Ring& ring : kRings) {
    const int first = int(mesh.vertices.size());
    // Near the middle the blur has to shrink, or the two edges would cross: at 10 from it, 14 rays
    // are about 2.2 wide, and soft is 10 / 28 = 0.36 instead of 1.2.
    const float way = ring.way * reach, soft = std::min(kSoft, way / float(2 * m_count));
    const struct {
      float angle, shift, light;
    } corners[]{{begin, -soft, 0}, {begin, soft, ring.light}, {end, -soft, ring.light}, {end, soft, 0}};
    for (auto& [angle, shift, light] : corners) {
      const Vec2 out{std::sin(angle), std::cos(angle)}, aside{out.y, -out.x};
      mesh.AddVertex(rect.Center() + out * way + aside * shift, {}, bright.Fade(light));
    }
    for (int strip = 0; strip < 3 && ring.way < 1; ++strip) {
      mesh.AddTriangle(before + strip, first + strip, first + strip + 1);
      mesh.AddTriangle(before + strip, first + strip + 1, before + strip + 1);
    }
    before = first;
  }
}

}  // namespace engine
