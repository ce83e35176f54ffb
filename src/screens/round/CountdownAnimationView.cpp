/*
 * Shows the countdown and its tips, driven by repeated calls with the seconds left. The first call
 * only brings the view in; later ones set the number, and the one that reaches zero sends the view
 * out again.
 */
#include "screens/round/CountdownAnimationView.h"

#include <cmath>

COMPONENT_FIELDS(CountdownAnimationView, m_animation, m_countdownText, m_numberAnimation, m_gameTipsContainer,
                 m_gameTipsText, m_gameTipsImage)

void CountdownAnimationView::OnRoundStarting(float secondsUntilStart) {
  if (!m_visible) {
    m_visible = true;
  } else {
    // Rounded up, so 2.3 seconds show as 3 and 0 appears only when the time is up.
    ShowNumber(int(std::ceil(std::max(secondsUntilStart, 0.f))));
    m_visible = secondsUntilStart > 0;
  }
  if (IsInitialized()) m_animation->SetBool("Shown", m_visible);
}

void CountdownAnimationView::ShowNumber(int number) {
  using EventKey = LMSoundEvents::EventKey;
  // Several calls can fall within the same second; without this each would repeat the sound and
  // the jump.
  if (number == m_currentNum) return;
  if (m_currentNum >= 0 && m_audio) {
    m_audio->FireSoundEvent(number > 0 ? EventKey::OnGameCountdown : EventKey::OnGameStart);
  }
  m_currentNum = number;
  m_countdownText->SetText(std::to_string(number));
  if (m_numberAnimation) m_numberAnimation->SetTrigger("Jump");
}

void CountdownAnimationView::SetGameTips(const std::string& text, const engine::Sprite& sprite) {
  if (m_gameTipsText) {
    if (!text.empty()) m_gameTipsText->SetText(text, true);
    m_gameTipsText->GetObject().SetActive(!text.empty());
  }
  if (m_gameTipsImage) {
    if (sprite) m_gameTipsImage->SetSprite(sprite);
    m_gameTipsImage->GetObject().SetActive(bool(sprite));
  }
  if (m_gameTipsContainer) m_gameTipsContainer->SetActive(!text.empty() || sprite);
}
