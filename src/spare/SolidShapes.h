// Plain shapes in one colour.
#pragma once
#include "engine/draw/Graphic.h"

// A regular polygon with enough sides to look round.
class SolidColourCircle : public engine::Graphic {
  COMPONENT(SolidColourCircle, engine::Graphic)
 protected:
  void OnFillMesh(engine::Mesh& mesh) override;

 private:
  // Nothing is drawn outside 3 to 360.
  int m_sides = 20;
};

class SolidColourRectangle : public engine::Graphic {
  COMPONENT(SolidColourRectangle, engine::Graphic)
};
