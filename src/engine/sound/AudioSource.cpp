/*
 * Passes each request on to the mixer there is, if any, which keeps the voices; without one the
 * calls do nothing.
 */
#include "engine/sound/AudioSource.h"

#include "engine/sound/Mixer.h"

namespace engine {

COMPONENT_FIELDS(AudioSource, m_clip, m_volume, m_pitch, m_pan, m_mute, m_loop, m_priority, m_speaks)

void AudioSource::PlayAfter(float seconds) {
  if (Mixer* mixer = Mixer::Find()) mixer->Play(*this, m_clip, seconds);
}

void AudioSource::PlayOnce(const AudioClip& clip) {
  if (Mixer* mixer = Mixer::Find()) mixer->PlayOnce(*this, clip);
}

void AudioSource::Stop() {
  if (Mixer* mixer = Mixer::Find()) mixer->Stop(*this);
}

}  // namespace engine
