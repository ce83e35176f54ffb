// Shows for a moment how far up the bets the player is.
#pragma once
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"

class BetXPBarView : public engine::Component {
  COMPONENT(BetXPBarView, engine::Component)
 public:
  void SetFill(float amount) { m_targetFill = amount; }
  void BetChanged() { SetVisible(true); }

 protected:
  void OnFrame(float seconds) override {
    if (!m_visibleState) return;
    m_visibilityCounter -= seconds;
    if (m_visibilityCounter <= 0) SetVisible(false);
    const float fill = m_ProgressFill->GetValue();
    m_ProgressFill->SetValue(fill + (m_targetFill - fill) * std::min(seconds * kSpeed, 1.f));
  }

 private:
  static constexpr float kSpeed = 8;  // the share of the way that it would go in a second
  void SetVisible(bool visible) {
    m_visibleState = visible;
    m_visibilityCounter = m_VisibilityDuration;
    m_VisibilityAnimator->SetBool("IsVisible", visible);
  }

  engine::Linked<engine::Animator> m_VisibilityAnimator;
  engine::Linked<engine::Slider> m_ProgressFill;
  float m_VisibilityDuration = 3;  // seconds
  float m_visibilityCounter = 0;
  bool m_visibleState = false;
  float m_targetFill = 0;
};
