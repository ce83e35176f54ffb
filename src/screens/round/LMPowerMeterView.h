#pragma once
#include <deque>

#include "bingo/rules/PowerupData.h"
#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/SceneFile.h"
#include "screens/round/parts/LMManualTimer.h"
#include "ui/sound/IHudMenuViewAudio.h"
#include "ui/views/CasualViewBase.h"

class VexoResourceManager;

// How near the next power-up is. Every call brings a level; levels that come faster than they can be shown wait.
class LMPowerMeterView : public CasualViewItem {
  COMPONENT(LMPowerMeterView, CasualViewItem)
 public:
  struct Round {
    float perBallDelay = 0, columnDaubDelay = 0;  // seconds
    int callsPerPowerup = 1;
    int totalPowerups = 0;
    int ballsPerCall = 1;
    bool manualDaub = false;
  };
  void Setup(const Round& round, VexoResourceManager& resources, IHudMenuViewAudio* audio);
  void OnPowerupLevelChanged(const PowerupData& powerup);
  void OnPowerupActivated();
  void InterruptPowerMeter() { m_interruptPowerupMeter = true; }  // goes on with the newest level at once

 protected:
  void OnFrame(float seconds) override;

 private:
  static constexpr float kBarWidth = 180;
  static constexpr int m_callsBeforePowerupShows = 1;
  void LoadPowerBall(const PowerupData& powerup);
  void AnimateNextPowerupMeterIncrement();
  void FillThenReset();
  void FillTo(float target, void (LMPowerMeterView::*then)());
  void PowerupAnimatingCallbackComplete();
  void HideGlow();
  void ActivatePowerupVisuals();

  engine::Linked<engine::Image> m_ProgressFill, m_PowerBall;
  engine::Linked<engine::Animator> m_powerupAnimator, m_glowAnimator;
  engine::Linked<engine::Object> m_powerupGlowTransform;  // rides on the end of the filling
  engine::Linked<engine::Image> m_powerupGlowImage;
  float m_ballCallFillMultiplier = 0.5f;  // the share of a ball's time in which the bar moves

  Round m_round;
  VexoResourceManager* m_resources = nullptr;
  IHudMenuViewAudio* m_audio = nullptr;
  engine::Color m_powerupGlowColor;
  std::deque<int> m_powerupLevelsCalled;
  int m_powerupsCalled = 0, m_callsSincePowerupIncrement = 0;
  float m_targetFill = 0;
  bool m_powerupMeterAnimating = false, m_interruptPowerupMeter = false;
  std::optional<LMManualTimer> m_powerupTriggerDelay;
};
