// The called balls: the latest one, how many are left, and a reel for each ball of a call.
#pragma once
#include <span>

#include "bingo/rules/BallData.h"
#include "engine/ui/Selectable.h"
#include "screens/round/balls/LMCallReelView.h"
#include "ui/views/CasualViewBase.h"

class LMCallBallView : public CasualViewItem {
  COMPONENT(LMCallBallView, CasualViewItem)
  HANDLERS(LMCallBallView, OnSpinInterrupt)
 public:
  // Once a round, in this order.
  void Setup(int totalCalls);
  void SetUpReel(int ballsPerCall, IHudMenuViewAudio* audio, std::function<void()> speedUpCalls, bool interruptAllowed);
  void SetTimingValues(float perBallDelay, float idleDisplayValue);

  void OnBallCalled(std::span<const BallData> balls);  // of one call
  void OnSpinInterrupt();                              // once a call: stops the reels and asks for the next balls

 protected:
  void OnFrame(float seconds) override;
  void OnHideStart(Done onHideComplete) override;

 private:
  static constexpr float kFirstSpinDelay = 3;
  void UpdateSpinSound();

  engine::Handle<engine::Text> m_BallNumber, m_CallCount;
  engine::Handle<engine::Animator> m_BallAnimation;
  engine::Template m_CallReelTemplate;
  engine::Linked<engine::Object> m_CallReelParent;
  engine::Handle<engine::Button> m_SpeedUpCallsButton;

  int m_totalCalls = 0;
  std::vector<engine::Handle<LMCallReelView>> m_CallReels;
  float m_perBallDelay = 0.8f;
  bool m_bCanBeSpedUp = false, m_isSpinHeard = false, m_isLeaving = false;
  std::function<void()> m_speedUpCalls;
  IHudMenuViewAudio* m_audio = nullptr;
};
