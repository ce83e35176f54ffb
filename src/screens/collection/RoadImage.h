// A picture laid end to end that narrows towards its upper edge, like a road to the horizon. "_VScroll" of its material
// moves it down by a share of the picture's height.
#pragma once
#include "engine/draw/Image.h"

class RoadImage : public engine::Image {
  COMPONENT(RoadImage, engine::Image)
 protected:
  void OnFillMesh(engine::Mesh& mesh) override;

 private:
  float m_far = 0.3f;   // how wide it still is at the upper edge
  float m_lengths = 1;  // how many pictures lie one after the other
};
