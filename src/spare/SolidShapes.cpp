/*
 * Fills the circle's mesh as a fan of triangles around a middle vertex, stretched to an ellipse
 * when the rectangle isn't square.
 */
#include "spare/SolidShapes.h"

#include <numbers>

COMPONENT_FIELDS(SolidColourCircle, m_sides)
COMPONENT_FIELDS(SolidColourRectangle)

void SolidColourCircle::OnFillMesh(engine::Mesh& mesh) {
  if (m_sides < 3 || m_sides > 360) return;
  const engine::Rect place = GetRect();
  const engine::Vec2 middle = place.Center();
  const int center = mesh.AddVertex(middle, {}, GetColor());
  for (int i = 0; i < m_sides; ++i) {
    const double angle = 2 * std::numbers::pi * i / m_sides;
    const engine::Vec2 rim{float(std::cos(angle)) * place.width / 2, float(std::sin(angle)) * place.height / 2};
    mesh.AddVertex(middle + rim, {}, GetColor());
  }
  // The remainder joins the last rim vertex to the first and so closes the ring.
  for (int i = 0; i < m_sides; ++i) mesh.AddTriangle(center + 1 + i, center, center + 1 + (i + 1) % m_sides);
}
