// Music that comes or goes while other music takes its place. What goes keeps its loudness for as long as the other one
// needs to come, then falls silent over the same time, and its object is destroyed.
#pragma once
#include "engine/sound/AudioSource.h"

class VexoAudioClip {
 public:
  explicit VexoAudioClip(engine::AudioSource* source) : m_source(source) {}
  void FadeIn(float timeToFade);
  void FadeOut(float timeToFade);
  void Update(float deltaTime);
  bool IsComplete() const { return !m_source || (!m_fadingIn && !m_fadingOut); }

 private:
  engine::Handle<engine::AudioSource> m_source;
  float m_fadeTime = 0, m_currentTime = 0;
  bool m_fadingIn = false, m_fadingOut = false;
};
