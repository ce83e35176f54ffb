// Lets it sparkle where the screen is touched.
#pragma once
#include "engine/motion/ParticleSystem.h"
#include "engine/ui/Listeners.h"

// Uses one particle system for all touches: each new touch moves it there and starts it over.
class LMParticleTouch : public engine::Component {
  COMPONENT(LMParticleTouch, engine::Component)
  HANDLERS(LMParticleTouch, OnTouchStart)
 public:
  void OnTouchStart() {
    if (!m_TouchParticles) return;
    m_TouchParticles->GetObject().SetPosition(engine::ScreenToWorld(GetObject(), engine::Input::Get().GetPointer()));
    // Stopped and cleared first, so that no particles of the last touch remain.
    m_TouchParticles->Stop();
    m_TouchParticles->Clear();
    m_TouchParticles->Play();
  }

 private:
  engine::Handle<engine::ParticleSystem> m_TouchParticles;
};
