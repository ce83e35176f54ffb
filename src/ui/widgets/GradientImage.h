// An image with a colour in each corner. Without a sprite it is a plain rectangle.
#pragma once
#include "engine/draw/Image.h"

class GradientImage : public engine::Image {
  COMPONENT(GradientImage, engine::Image)
 public:
  void SetRise(engine::Color color);  // rises from the lower edge and fades towards the upper one
  void UpdateGradient() { MarkForRebuilding(); }

  engine::Color BottomLeft, TopLeft, BottomRight, TopRight;

 protected:
  void OnFillMesh(engine::Mesh& mesh) override;
};
