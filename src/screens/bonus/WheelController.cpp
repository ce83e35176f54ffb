/*
 * Builds a wheel out of copies of a template wedge and spins it to a given angle. A derived class
 * calls AddElement for each wedge and EndElements to hide the template. A spin has three legs,
 * each started when the one before is done: SpinWheel, BeginSettle and FinishSpinning.
 */
#include "screens/bonus/WheelController.h"

#include "ui/sound/LMSoundController.h"
#include "ui/tweens/VexoAnim.h"

COMPONENT_FIELDS(WheelElement, m_Wedge, m_UIElement)
COMPONENT_FIELDS(WheelController, m_WheelAnimator, m_wheelTemplate, m_ColorBank, m_wheel, SettleLength, initialspins)

void WheelElement::InitElement(float positionInDegrees, engine::Color color, float widthInDegrees) {
  // A wedge of 45 degrees is filled to 0.5. It starts at its position and runs clockwise, so half
  // its width puts m_UIElement on its middle.
  m_Wedge->SetFill(widthInDegrees / 90);
  m_Wedge->SetColor(color);
  GetObject().SetRotation({0, 0, -positionInDegrees});
  m_UIElement->SetRotation({0, 0, -widthInDegrees / 2});
}

void WheelController::SetAudioController(LMSoundController* audio) { m_audio = audio; }

WheelElement* WheelController::AddElement(float position, float width, std::size_t color) {
  auto* element = engine::Object::Copy(*m_wheelTemplate, m_wheelTemplate->GetObject().GetParent());
  // An empty bank is tested first, as the remainder by 0 is undefined. With 4 colours, number 5
  // takes the one at index 1.
  element->InitElement(position, m_ColorBank.empty() ? engine::Color() : m_ColorBank[color % m_ColorBank.size()],
                       width);
  element->GetObject().SetActive(true);
  return element;
}

void WheelController::EndElements() { m_wheelTemplate->GetObject().SetActive(false); }

void WheelController::ResetWheelSpin() { m_wheel->SetRotation({}); }

void WheelController::SpinWheel(float targetAngle, EventKey spinning, EventKey stopping, Callback onComplete) {
  OnWheelSpinComplete = std::move(onComplete);
  m_spinning = spinning;
  m_stopping = stopping;
  if (m_audio) m_audio->FireSoundEvent(spinning);
  if (m_WheelAnimator) m_WheelAnimator->SetBool("isSpinning", true);
  // The legs add up to targetAngle - initialspins, since SettleLength cancels out. For 90 with the
  // default values they are -1620, -455 and +5, together -2070, which is 90 after six whole turns.
  // So initialspins has to be a multiple of 360, and the wheel has to start from ResetWheelSpin.
  VexoAnim::Get()->Rotate(m_wheel, {0, 0, -(initialspins - SettleLength - targetAngle)}, 3,
                          {.onComplete = engine::Bind(this, [this] { BeginSettle(); })});
}

void WheelController::BeginSettle() {
  VexoAnim::Get()->Rotate(
      m_wheel, {0, 0, -(SettleLength + 5)}, 3,
      {.onComplete = engine::Bind(this, [this] { FinishSpinning(); }), .curveType = VexoAnimEaseType::EaseOutCubic});
}

// The result is told while the wheel still swings back.
void WheelController::FinishSpinning() {
  if (m_WheelAnimator) m_WheelAnimator->SetBool("isSpinning", false);
  VexoAnim::Get()->Rotate(m_wheel, {0, 0, 5}, 1, {.curveType = VexoAnimEaseType::EaseInOutCubic});
  StopSound();
  if (m_audio) m_audio->FireSoundEvent(m_stopping);
  // The callback is taken out before the call, so one that starts another spin doesn't lose the
  // new callback.
  if (auto onComplete = std::exchange(OnWheelSpinComplete, {})) onComplete();
}

void WheelController::StopSound() {
  if (m_audio && m_spinning != EventKey{}) m_audio->StopSoundEvent(m_spinning);
}
