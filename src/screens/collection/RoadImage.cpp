#include "screens/collection/RoadImage.h"

COMPONENT_FIELDS(RoadImage, m_far, m_lengths)

void RoadImage::OnFillMesh(engine::Mesh& mesh) {
  const auto sprite = GetSprite();
  if (!sprite) return;
  constexpr int kColumns = 8;  // so that no line looks bent
  const engine::Rect place = GetRect();
  const float begin = GetMaterial().GetFloat("_VScroll"), end = begin + m_lengths;
  auto addRow = [&](float at, float tile) {
    const float height = (at - begin) / m_lengths, half = place.width / 2 * std::lerp(1.f, m_far, height);
    const float y = place.y + place.height * height, v = sprite->uv.y + sprite->uv.height * (1 - (at - tile));
    for (int i = 0; i <= kColumns; ++i) {
      const float share = float(i) / kColumns;
      mesh.AddVertex({place.Center().x + half * (2 * share - 1), y}, {sprite->uv.x + sprite->uv.width * share, v},
                     GetColorAt(height));
    }
    return int(mesh.vertices.size()) - 1 - kColumns;
  };
  constexpr float kStep = 1 / 16.f;
  for (float low = std::floor(begin / kStep) * kStep; low < end; low += kStep) {
    const float tile = std::floor(low);
    const int a = addRow(std::max(low, begin), tile), b = addRow(std::min(low + kStep, end), tile);
    for (int i = 0; i < kColumns; ++i) {
      mesh.AddTriangle(a + i, b + i, b + i + 1);
      mesh.AddTriangle(a + i, b + i + 1, a + i + 1);
    }
  }
}
