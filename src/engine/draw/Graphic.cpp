/*
 * Keeps the look of a drawn component and turns it into a mesh. The setters here store a value and
 * go through MarkForRebuilding, which marks the mesh as stale and tells the world. FillWithEffects
 * then runs OnFillMesh, the effects beside it, the glow and the material over the one m_mesh, each
 * working on what the earlier steps left.
 */
#include "engine/draw/Graphic.h"

#include "engine/card/Display.h"
#include "engine/scene/World.h"

namespace engine {

COMPONENT_FIELDS(Graphic, m_color, m_top, m_bottom, m_deep, m_touchable, m_material, m_glow)

void Graphic::MarkForRebuilding() {
  m_stale = true;
  World::NoteChange();
}

void Graphic::LoadAhead() const {
  auto* texture = GetTexture();
  if (texture && !(Display::Get() && Display::Get()->GetTextures().Keep(*texture))) texture->LoadAhead();
}

void Graphic::SetColor(Color color) {
  if (color == m_color) return;
  m_color = color;
  MarkForRebuilding();
}

void Graphic::SetGradient(Color top, Color bottom) {
  if (top == m_top && bottom == m_bottom) return;
  m_top = top, m_bottom = bottom;
  MarkForRebuilding();
}

void Graphic::SetDeep(Color color) {
  // Only the colour is taken over; the stored alpha, which is how far it reaches, stays.
  m_deep = {color.r, color.g, color.b, m_deep.a};
  MarkForRebuilding();
}

void Graphic::SetMaterial(Material material) {
  m_material = std::move(material);
  MarkForRebuilding();
}

void Graphic::SetMaterialFloat(std::string_view name, float value) {
  if (m_material.GetFloat(name) == value) return;
  m_material.SetFloat(name, value);
  MarkForRebuilding();
}

Rect Graphic::GetRect() const {
  auto* rect = GetObject().GetRect();
  return rect ? rect->GetRect() : Rect();
}

void Graphic::FillWithEffects() {
  OnFillMesh(m_mesh);
  for (auto& component : GetObject().GetComponents()) {
    if (component.get() == this || !component->IsRunning()) continue;
    if (auto* effect = dynamic_cast<MeshEffect*>(component.get());
        effect && !(effect->IsOutline() && DrawsOwnOutline()))
      effect->Change(m_mesh);
  }
  // The glow comes before the material, because Shine adds vertices with a glow of 1 that this
  // loop would overwrite.
  if (m_glow > 0)
    for (Vertex& vertex : m_mesh.vertices) vertex.glow = m_glow;
  if (m_material) m_material.Change(m_mesh, GetRect(), World::Get().GetTime());
}

void Graphic::OnFillMesh(Mesh& mesh) { mesh.AddQuad(GetRect(), {0, 0, 1, 1}, GetColorAt(1), GetColorAt(0)); }

}  // namespace engine
