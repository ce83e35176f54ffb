// A number that goes from one value to another. The call gets it at every step, but not at the end: who needs the exact
// end value sets it when the tween is complete.
#pragma once
#include "ui/tweens/VexoAnimBase.h"

class VexoAnimFloat : public VexoAnimBase {
 public:
  using OnUpdate = std::function<void(float)>;
  using VexoAnimBase::VexoAnimBase;

  void SetFloats(float start, float end, OnUpdate onUpdate) {
    m_result = 0;
    m_start = start;
    m_change = end - start;
    if (onUpdate) m_onUpdate = std::move(onUpdate);
  }
  float GetResult() const { return m_result; }

  bool Update(float deltaTime) override {
    if (!VexoAnimBase::Update(deltaTime)) return false;
    m_result = EaseTime(GetCurrentTime(), m_start, m_change, GetDuration());
    if (m_onUpdate) m_onUpdate(m_result);
    return true;
  }

 private:
  OnUpdate m_onUpdate;
  float m_result = 0, m_start = 0, m_change = 0;
};
