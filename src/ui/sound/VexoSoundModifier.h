// Lets a sound that comes often be a little different each time.
#pragma once
#include "engine/sound/AudioSource.h"

class VexoSoundModifier {
 public:
  VexoSoundModifier(float delay, float pitchUp, float pitchDown, float panLeft, float panRight)
      : m_fDelay(delay), m_fPitchDown(pitchDown), m_fPitchUp(pitchUp), m_fPanLeft(panLeft), m_fPanRight(panRight) {}
  float Delay() const { return m_fDelay; }  // the longest one, in seconds
  void ModifySource(engine::AudioSource& source) const;

  float m_fVolumeDown = 0, m_fVolumeUp = 0;

 private:
  float m_fDelay, m_fPitchDown, m_fPitchUp, m_fPanLeft, m_fPanRight;
};
