// The player's level in the top bar, and how far it is to the next one.
#pragma once
#include <functional>

#include "engine/motion/ParticleSystem.h"
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"

class LevelBar : public engine::Component {
  COMPONENT(LevelBar, engine::Component)
  HANDLERS(LevelBar, OnXPBarTapped)
 public:
  void Set(int exp) { m_userExpTotal = exp; }  // all that the player ever had
  // Fills up to it; another level is reached by way of a full bar. Not told, the next frame does it, animated.
  void Refresh(bool animate);
  void OnXPBarTapped();

 protected:
  void OnFrame(float seconds) override;

 private:
  void ShowLevel(int level, bool bounce);
  void FillTo(float progress, float duration, std::function<void()> onComplete);
  void EndFilling();

  engine::Linked<LMText> m_userLevelText;
  engine::Handle<LMText> m_userXPText;
  engine::Linked<engine::Slider> m_userExpSlider;
  engine::Handle<engine::Object> m_userExpVis;     // seen while the bar fills
  engine::Handle<engine::Object> m_userExpMotion;  // stays at the end of the filling
  engine::Handle<engine::ParticleSystem> m_particles;
  engine::Handle<engine::Object> m_userXPInfo;
  float m_XPBarFillRate = 2;         // seconds within a level
  float m_XPBarFillRatePartial = 1;  // and for each half of a way into another one

  int m_userExpTotal = 0, m_userExpTotalForDisplay = 0;
  int m_filling = 0;  // grows with each, so that a newer one ends the older
};
