#include "ui/widgets/GradientImage.h"

COMPONENT_FIELDS(GradientImage, BottomLeft, TopLeft, BottomRight, TopRight)

void GradientImage::SetRise(engine::Color color) {
  BottomLeft = BottomRight = color;
  TopLeft = TopRight = color.Fade(0);
  UpdateGradient();
}

void GradientImage::OnFillMesh(engine::Mesh& mesh) {
  Image::OnFillMesh(mesh);
  const engine::Rect place = GetRect();
  if (place.width <= 0 || place.height <= 0) return;
  for (auto& vertex : mesh.vertices) {
    const float x = std::clamp((vertex.position.x - place.x) / place.width, 0.f, 1.f);
    const float y = std::clamp((vertex.position.y - place.y) / place.height, 0.f, 1.f);
    vertex.color =
        GetColor() * engine::Lerp(engine::Lerp(BottomLeft, BottomRight, x), engine::Lerp(TopLeft, TopRight, x), y);
  }
}
