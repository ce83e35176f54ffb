/*
 * Draws volume, pitch and pan independently on each call, the first two around 1, pan around 0.
 */
#include "ui/sound/VexoSoundModifier.h"

#include "engine/base/Random.h"

void VexoSoundModifier::ModifySource(engine::AudioSource& source) const {
  auto& random = engine::TheRandom();
  source.SetVolume(1 + random.Float(-m_fVolumeDown, m_fVolumeUp));
  source.SetPitch(1 + random.Float(-m_fPitchDown, m_fPitchUp));
  source.SetPan(random.Float(-m_fPanLeft, m_fPanRight));
}
