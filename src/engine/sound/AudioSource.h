// Plays clips. Its settings act on what is already sounding; a copy of its object takes over the settings, not the
// playing. What it plays ends with it, and when its object is switched off.
#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/AudioClip.h"

namespace engine {

class AudioSource : public Component {
  COMPONENT(AudioSource, Component)
  HANDLERS(AudioSource, Play, Stop)
 public:
  void Play() { PlayAfter(0); }
  void PlayAfter(float seconds);         // its clip from the beginning, in place of an earlier Play
  void PlayOnce(const AudioClip& clip);  // over all that it plays
  void Stop();                           // everything

  const AudioClip& GetClip() const { return m_clip; }
  void SetClip(AudioClip clip) { m_clip = std::move(clip); }  // heard from the next Play
  float GetVolume() const { return m_volume; }
  void SetVolume(float volume) { m_volume = volume; }  // 0 to 1
  float GetPitch() const { return m_pitch; }
  void SetPitch(float pitch) { m_pitch = pitch; }  // 2 is an octave higher and twice as fast
  float GetPan() const { return m_pan; }
  void SetPan(float pan) { m_pan = pan; }  // -1 is left, 1 is right
  bool IsMuted() const { return m_mute; }
  void SetMuted(bool mute) { m_mute = mute; }
  bool IsLooping() const { return m_loop; }
  void SetLooping(bool loop) { m_loop = loop; }
  int GetPriority() const { return m_priority; }
  void SetPriority(int priority) { m_priority = priority; }  // 0 is heard first when too much plays at once
  bool IsSpeaking() const { return m_speaks; }
  void SetSpeaking(bool speaks) { m_speaks = speaks; }  // while it is heard, all that doesn't speak is softer

 private:
  AudioClip m_clip;
  float m_volume = 1, m_pitch = 1, m_pan = 0;
  bool m_mute = false, m_loop = false, m_speaks = false;
  int m_priority = 128;
};

}  // namespace engine
