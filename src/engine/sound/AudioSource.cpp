#include "engine/sound/AudioSource.h"

#include "engine/sound/Mixer.h"

namespace engine {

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
