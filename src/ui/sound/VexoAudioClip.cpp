/*
 * Steps a source's volume on a clock that each fade restarts and Update moves on.
 */
#include "ui/sound/VexoAudioClip.h"

#include "engine/scene/Object.h"

void VexoAudioClip::FadeIn(float timeToFade) {
  m_currentTime = 0;
  m_fadingIn = true;
  m_fadeTime = timeToFade;
  m_source->SetVolume(0);
}

void VexoAudioClip::FadeOut(float timeToFade) {
  m_currentTime = 0;
  m_fadingOut = true;
  m_fadeTime = timeToFade;
}

void VexoAudioClip::Update(float deltaTime) {
  if (!m_source) return;
  m_currentTime += deltaTime;
  if (m_fadingOut) {
    // With a fade time of 2, the loudness holds until 2 s, is 0.5 at 3 s, and the object goes once
    // 4 s have passed.
    float falling = m_currentTime - m_fadeTime;
    if (falling > m_fadeTime) {
      m_source->GetObject().Destroy();
      m_fadingOut = false;
    } else if (falling > 0) {
      m_source->SetVolume(1 - falling / m_fadeTime);
    }
  } else if (m_fadingIn) {
    m_fadingIn = m_currentTime < m_fadeTime;
    m_source->SetVolume(m_fadingIn ? m_currentTime / m_fadeTime : 1);
  }
}
