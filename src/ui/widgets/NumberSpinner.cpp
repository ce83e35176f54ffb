#include "ui/widgets/NumberSpinner.h"

#include <cmath>

COMPONENT_FIELDS(NumberSpinner, m_text, m_animDurationMax)

void NumberSpinner::SpinToValue(std::int64_t newValue, bool animate, float delay, Callback spinStart,
                                Callback spinStop) {
  m_onSpinStart = std::move(spinStart);
  m_onSpinStop = std::move(spinStop);
  m_value = newValue;
  if (animate) {
    m_valueAtAnimStart = m_displayedValue;
    m_animDuration = std::min(m_animDurationMax, float(std::abs(m_displayedValue - newValue)) * m_animSpeed);
    m_animRemainingTime = m_animDuration;
    m_animDelay = delay;
    if (m_animDuration > 0) OnSpinStart();
  } else {
    m_animRemainingTime = 0;
    if (std::exchange(m_displayedValue, newValue) != newValue) OnSpinStop();
  }
  UpdateText();
}

void NumberSpinner::OnFrame(float seconds) {
  if (m_animRemainingTime <= 0) return;
  if (m_animDelay > 0 && (m_animDelay -= seconds) > 0) return;
  m_animRemainingTime -= seconds;
  if (m_animRemainingTime > 0) {
    // In whole numbers but for the share: large amounts don't fit into a float.
    const double share = m_animRemainingTime / m_animDuration;
    m_displayedValue = m_value + std::int64_t(std::floor(double(m_valueAtAnimStart - m_value) * share));
    return UpdateText();
  }
  m_animRemainingTime = 0;
  m_displayedValue = m_value;
  UpdateText();
  OnSpinStop();
}

void NumberSpinner::OnSpinStart() {
  if (auto call = m_onSpinStart) call();
}

void NumberSpinner::OnSpinStop() {
  m_onSpinStart = {};
  if (auto call = std::exchange(m_onSpinStop, {})) call();
}

void NumberSpinner::UpdateText() {
  if (m_text) m_text->ShowNumber(m_displayedValue);
}
