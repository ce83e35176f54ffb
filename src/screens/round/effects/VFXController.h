// Effects that come and go, made once and used again.
//
//   m_vfxController->Setup();
//   m_vfxController->SpawnRainbowLighting(from->GetPosition(), to->GetPosition());
#pragma once
#include <vector>

#include "screens/round/effects/LightningBoltEffect.h"

class VFXController : public engine::Component {
  COMPONENT(VFXController, engine::Component)
 public:
  void Setup();
  void SpawnRainbowLighting(engine::Vec3 start, engine::Vec3 end);  // nothing when all bolts are busy
  void KillEffect(VisualEffect& effect) { effect.GetObject().SetActive(false); }

 private:
  int m_MaxRainbowLightingCount = 10;
  engine::Linked<LightningBoltEffect> m_RainbowLightingTemplate;
  std::vector<engine::Handle<LightningBoltEffect>> m_RainbowLightingEffects;
};
