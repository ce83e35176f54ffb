// The hourly bonus: what it brings, when it is due, and the row of balls that its claims light up.
#pragma once
#include <functional>

#include "bonuses/TimedBonus.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "ui/widgets/LMButton.h"

class TimedBonusView : public engine::Component {
  COMPONENT(TimedBonusView, engine::Component)
  HANDLERS(TimedBonusView, OnHourlyBonusButtonClicked)
 public:
  void Setup(std::shared_ptr<TimedBonus> hourlyBonus, std::function<void(int amount)> onClaimed);
  void Refresh();
  void OnHourlyBonusButtonClicked();

 protected:
  void OnFrame(float seconds) override;

 private:
  void InitializeStreakButtons();
  void UpdateStreakButtonStates();

  engine::Linked<LMText> m_collectText, m_nextBonusTimerText, m_nextBonusAmountText;
  engine::Linked<LMButton> m_claimButton;
  engine::Handle<engine::Animator> m_ClaimAnimator;
  engine::Linked<engine::Object> m_streakIconContainer;
  engine::Template m_streakIconTemplate;
  std::vector<engine::Sprite> m_streakIconSpritesOn;
  engine::Sprite m_streakIconSpriteOff;
  std::vector<engine::Handle<engine::Image>> m_streakIcons;
  std::shared_ptr<TimedBonus> m_hourlyBonus;
  std::function<void(int amount)> m_onClaimed;
  bool m_isTicking = false;  // it isn't due yet
};
