// Light that leaves a middle in every second wedge and fades on its way. Drawn without a picture: software takes twice
// as long for one that turns.
#pragma once
#include "engine/draw/Graphic.h"

namespace engine {

class Rays : public Graphic {
  COMPONENT(Rays, Graphic)
 protected:
  void OnFillMesh(Mesh& mesh) override;

 private:
  void FillRay(Mesh& mesh, float begin, float end) const;  // radians, clockwise from the top
  int m_count = 14;
};

}  // namespace engine
