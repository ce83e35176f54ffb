// Rolls a shown number to a new one.
#pragma once
#include <cstdint>

#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class NumberSpinner : public engine::Component {
  COMPONENT(NumberSpinner, engine::Component)
 public:
  using Callback = std::function<void()>;
  void SpinToValue(std::int64_t newValue, bool animate, float delay = 0, Callback spinStart = {},
                   Callback spinStop = {});
  std::int64_t GetValue() const { return m_value; }
  std::int64_t GetDisplayedValue() const { return m_displayedValue; }
  float GetLongestSpin() const { return m_animDurationMax; }  // in seconds

 protected:
  void OnFrame(float seconds) override;

 private:
  static constexpr float m_animSpeed = 0.01f;  // seconds for each one that it differs
  void OnSpinStart();
  void OnSpinStop();
  void UpdateText();

  engine::Handle<LMText> m_text;
  float m_animDurationMax = 1;

  std::int64_t m_value = 0, m_displayedValue = 0, m_valueAtAnimStart = 0;
  float m_animRemainingTime = 0, m_animDuration = 0, m_animDelay = 0;
  Callback m_onSpinStart, m_onSpinStop;
};
