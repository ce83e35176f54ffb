// Lets an animator drive a number of an image's material.
#pragma once
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"

class AnimateMaterialFloat : public engine::Component {
  COMPONENT(AnimateMaterialFloat, engine::Component)
 protected:
  void OnFrame(float) override {
    if (m_ImageRef) m_ImageRef->SetMaterialFloat(FloatPropertyName, TargetValue);
  }

 private:
  engine::Handle<engine::Image> m_ImageRef;
  std::string FloatPropertyName;
  float TargetValue = 0;
};
