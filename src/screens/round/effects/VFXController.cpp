/*
 * Keeps a fixed set of bolts and lends them out; the base behaviour of VisualEffect is defined
 * here as well. Being active marks a bolt as busy: spawning switches it on, and when its lifetime
 * is over Die has the controller switch it off, which frees it.
 */
#include "screens/round/effects/VFXController.h"

#include "engine/scene/World.h"

COMPONENT_FIELDS(VFXController, m_MaxRainbowLightingCount, m_RainbowLightingTemplate)

void VisualEffect::Setup(VFXController& vfxController, engine::Object& parent) {
  m_vfxController = &vfxController;
  GetObject().SetParent(&parent);
  GetObject().SetActive(false);
}

void VisualEffect::Play() { m_timeAtSpawn = engine::World::Get().GetTime(); }

void VisualEffect::OnFrame(float /*seconds*/) {
  if (engine::World::Get().GetTime() > m_timeAtSpawn + m_Lifetime) Die();
}

void VisualEffect::Die() {
  if (m_vfxController) m_vfxController->KillEffect(*this);
}

void VFXController::Setup() {
  m_RainbowLightingTemplate->GetObject().SetActive(false);
  // Counts up to the maximum, so a second Setup adds no more bolts.
  while (int(m_RainbowLightingEffects.size()) < m_MaxRainbowLightingCount) {
    auto* bolt = engine::Object::Copy(*m_RainbowLightingTemplate, &GetObject());
    bolt->Setup(*this, GetObject());
    m_RainbowLightingEffects.push_back(bolt);
  }
}

void VFXController::SpawnRainbowLighting(engine::Vec3 start, engine::Vec3 end) {
  for (auto& bolt : m_RainbowLightingEffects) {
    if (!bolt || bolt->GetObject().IsActive()) continue;
    bolt->GetObject().SetActive(true);
    return bolt->Play(start, end);
  }
}
