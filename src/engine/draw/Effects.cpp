/*
 * Builds a mesh in which tinted copies of a shape lie behind the shape itself. Both effects swap
 * the finished mesh out, refill it with the copies and add the original last, since later
 * triangles are painted on top. Enabling, disabling or recolouring only marks the graphic on the
 * same object.
 */
#include "engine/draw/Effects.h"

namespace engine {

COMPONENT_FIELDS(Shadow, m_effectColor, m_distance)
COMPONENT_FIELDS(Outline)

namespace {

void MarkGraphic(const Component& effect) {
  if (auto* graphic = effect.GetObject().Get<Graphic>()) graphic->MarkForRebuilding();
}

void AddBehind(Mesh& mesh, const Mesh& shape, Vec2 by, Color color) {
  int first = int(mesh.vertices.size());
  for (Vertex vertex : shape.vertices) {
    vertex.position = vertex.position + by;
    vertex.color = color.Fade(vertex.color.a);
    mesh.vertices.push_back(vertex);
  }
  for (int index : shape.indices) mesh.indices.push_back(first + index);
}

void AddOnTop(Mesh& mesh, const Mesh& shape) {
  int first = int(mesh.vertices.size());
  // Counted before the shape's indices are added: behind eight copies of 6 indices, a face of 0
  // becomes 48.
  mesh.face = mesh.indices.size() + shape.face;
  mesh.vertices.insert(mesh.vertices.end(), shape.vertices.begin(), shape.vertices.end());
  for (int index : shape.indices) mesh.indices.push_back(first + index);
}

}  // namespace

void Shadow::OnEnable() { MarkGraphic(*this); }
void Shadow::OnDisable() { MarkGraphic(*this); }

void Shadow::SetEffectColor(Color color) {
  if (color == m_effectColor) return;
  m_effectColor = color;
  MarkGraphic(*this);
}

void Shadow::Change(Mesh& mesh) const {
  Mesh shape;
  std::swap(mesh, shape);
  AddBehind(mesh, shape, m_distance, m_effectColor);
  AddOnTop(mesh, shape);
}

void Outline::Change(Mesh& mesh) const {
  Mesh shape;
  std::swap(mesh, shape);
  constexpr int kCopies = 8;
  for (int i = 0; i < kCopies; ++i) {
    float angle = float(i) * 2 * float(M_PI) / kCopies;
    // Each axis is scaled by itself: with {1, -1}, copy 0 lies at {1, 0} and copy 2 at {0, -1}.
    AddBehind(mesh, shape, m_distance * Vec2{std::cos(angle), std::sin(angle)}, m_effectColor);
  }
  AddOnTop(mesh, shape);
}

}  // namespace engine
