#pragma once
#include "bingo/rules/PowerupData.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualViewBase.h"

// How near the bonus game is, and how many times over it is won already. It sleeps in a round without such power-ups,
// and stays away where there is no bonus game.
class LMBonusGameMeterView : public CasualViewItem {
  COMPONENT(LMBonusGameMeterView, CasualViewItem)
 public:
  void Setup(float perBallDelay, float columnDaubDelay, float pointsPerFill, bool isAuto);
  void SetActiveState(bool active) { m_isActive = active; }  // may come before the setup
  void OnPowerupActivated(const PowerupData& powerup);
  void ShowMeter() { m_MeterAnimator->SetTrigger("Show"); }
  void OnEarnedBonusPoint(float totalPoints);

 protected:
  void OnShow(Done onShowComplete) override;

 private:
  void AnimateNextIncrement();
  void FillThenReset();
  void FillTo(float target, float duration, void (LMBonusGameMeterView::*then)());
  void EndAnimation();

  engine::Linked<engine::Image> m_ProgressMeterMask;
  engine::Linked<LMText> m_multiplierText;
  engine::Linked<engine::Animator> m_MeterAnimator;

  float m_FillDuration = 0, m_fillDelay = 0;  // seconds
  int m_pointsPerFill = 0, m_CurrentPoints = 0, m_shownPoints = 0;
  float m_targetFill = 0;
  int m_nextTier = 1;
  bool m_isMeterAnimating = false, m_isActive = false;
};
