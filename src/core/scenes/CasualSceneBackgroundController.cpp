/*
 * Changes a scene's background by a cross-fade. The old image moves to the top layer, the new one
 * goes below it at once, and OnFrame thins out the top until it is cleared. A m_fadeLeft above
 * zero means that a fade is running.
 */
#include "core/scenes/CasualSceneBackgroundController.h"

COMPONENT_FIELDS(CasualSceneBackgroundController, m_ActiveBackground, m_TopBackground)

namespace {

constexpr engine::Color kShown{1, 1, 1, 1}, kClear{1, 1, 1, 0};

}  // namespace

void CasualSceneBackgroundController::Init() {
  if (m_ActiveBackground) m_ActiveBackground->SetColor(kShown);
  if (m_TopBackground) m_TopBackground->SetColor(kClear);
  // Ends a running fade; otherwise the next frame would make the top layer visible again.
  m_fadeLeft = 0;
}

void CasualSceneBackgroundController::SetActiveBackground(engine::Sprite BG) {
  if (m_ActiveBackground) m_ActiveBackground->SetSprite(std::move(BG));
  Init();
}

void CasualSceneBackgroundController::AnimateToNewBackground(engine::Sprite newBG, float duration) {
  if (m_TopBackground && m_ActiveBackground) {
    // The old image must be copied up before the active layer gets the new one.
    m_TopBackground->SetSprite(m_ActiveBackground->GetSprite());
    m_TopBackground->SetColor(kShown);
    m_fadeLeft = m_fadeDuration = duration;
  }
  if (m_ActiveBackground) m_ActiveBackground->SetSprite(std::move(newBG));
  // A duration of zero changes the image without a fade.
  if (m_fadeLeft <= 0) clearOldBG();
}

void CasualSceneBackgroundController::OnFrame(float seconds) {
  if (m_fadeLeft <= 0) return;
  m_fadeLeft -= seconds;
  if (m_fadeLeft <= 0) return clearOldBG();
  // With 0.5 of 2 seconds left, the old image's alpha is 0.25.
  if (m_TopBackground) m_TopBackground->SetColor(engine::Lerp(kClear, kShown, m_fadeLeft / m_fadeDuration));
}

void CasualSceneBackgroundController::clearOldBG() {
  if (!m_TopBackground) return;
  m_TopBackground->SetSprite({});
  m_TopBackground->SetColor(kClear);
}

engine::Sprite CasualSceneBackgroundController::GetActiveBackground() const {
  return m_ActiveBackground ? m_ActiveBackground->GetSprite() : engine::Sprite();
}

void CasualSceneBackgroundController::DimActiveBG(engine::Color target) {
  // The tint lasts through a fade; Init and SetActiveBackground put back white.
  if (m_ActiveBackground) m_ActiveBackground->SetColor(target);
}
