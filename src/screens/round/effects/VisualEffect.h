// Something that is seen for a moment, made once and used again.
#pragma once
#include "engine/scene/Object.h"

class VFXController;

class VisualEffect : public engine::Component {
  COMPONENT(VisualEffect, engine::Component)
 public:
  virtual void Setup(VFXController& vfxController, engine::Object& parent);  // switched off until it is played
  virtual void Play();
  void Die();

 protected:
  void OnFrame(float seconds) override;

 private:
  float m_Lifetime = 0.5f;  // seconds
  engine::Handle<VFXController> m_vfxController;
  double m_timeAtSpawn = 0;
};
