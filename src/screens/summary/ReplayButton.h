// The summary's way to another round like the last one. Held long enough, the button goes on to press itself after
// every round that daubs by itself, unless the player has opened something meanwhile.
#pragma once
#include <memory>

#include "engine/motion/Animator.h"
#include "ui/widgets/LMButton.h"

class GameSummaryViewController;
class LMGameLogicConfig;
class StageEvent;

class ReplayButton : public engine::Component {
  COMPONENT(ReplayButton, engine::Component)
  HANDLERS(ReplayButton, OnPointerDown, OnPointerUp)
 public:
  void Setup(GameSummaryViewController& controller, std::shared_ptr<const LMGameLogicConfig> lastRound);
  void StartCountdown();  // once the player sees the button
  void OnPointerDown();
  void OnPointerUp();

 protected:
  void OnFrame(float seconds) override;

 private:
  void CheckStage(float seconds);
  void CheckHold(float seconds);
  void CountDown(float seconds);
  bool IsAutoplaying() const;
  void Press(bool byPlayer);

  engine::Linked<LMButton> m_button;
  engine::Linked<engine::Animator> m_animator;
  engine::Linked<LMText> m_copy, m_cost;
  engine::Linked<engine::Object> m_tooltip;

  engine::Handle<GameSummaryViewController> m_controller;
  std::shared_ptr<const LMGameLogicConfig> m_lastRound;
  std::shared_ptr<StageEvent> m_stageEvent;  // none: the stage is always open
  bool isStageAvailable = true;
  float refreshTime = 0.5f;  // seconds until the next look at the stage

  float m_fTimer = -1;  // seconds of the countdown; -1: it doesn't run
  bool m_bReplayMouseDown = false, m_bReplayHold = false, m_bWaitingForReplay = false;
  bool m_isPressedByPlayer = false;  // and not by itself
  float m_fMouseDownTimer = 0;
};
