// The called balls: the latest one, how many are left, and a reel for each ball of a call.
#pragma once
#include <optional>
#include <span>

#include "bingo/rules/BallData.h"
#include "engine/draw/Image.h"
#include "engine/ui/Selectable.h"
#include "screens/round/balls/LMCallReelView.h"
#include "ui/views/CasualViewBase.h"

class LMCallBallView : public CasualViewItem {
  COMPONENT(LMCallBallView, CasualViewItem)
  HANDLERS(LMCallBallView, OnSpinInterrupt)
 public:
  // Once a round, in this order.
  void Setup(int totalCalls);
  void UseLargeReels();           // above the cards, where there are few of them
  void StepAside(float seconds);  // the large ones lie below the ball for a while, where they are small
  void SetUpReel(int ballsPerCall, IHudMenuViewAudio* audio, std::function<void()> speedUpCalls, bool interruptAllowed);
  void SetTimingValues(float perBallDelay, float idleDisplayValue);

  void OnBallCalled(std::span<const BallData> balls);  // of one call
  bool HasBallsToShow() const;                         // some of the latest call aren't seen yet
  void OnSpinInterrupt();                              // once a call: stops the reels and asks for the next balls

 protected:
  void OnFrame(float seconds) override;
  void OnHideStart(Done onHideComplete) override;

 private:
  static constexpr float kFirstSpinDelay = 3;
  void UpdateSpinSound();
  void ShowCallsLeft(int count);
  void ShowBall(const BallData& ball);

  engine::Handle<engine::Text> m_BallNumber, m_BallLetter, m_CallCount;
  engine::Handle<engine::Image> m_BallImage;
  std::vector<engine::Sprite> m_ballSprites;  // of the columns, like the colours of their letters
  std::vector<engine::Color> m_Colors;
  engine::Handle<engine::Animator> m_BallAnimation;
  engine::Template m_CallReelTemplate, m_LargeReelTemplate;
  engine::Linked<engine::Object> m_CallReelParent;  // on a plate of its own, like the large ones
  engine::Handle<engine::Object> m_LargeReelParent;
  engine::Handle<engine::Object> m_smallPlate, m_largePlate;  // once the large ones are in use
  int m_stepsAside = 0;
  std::optional<engine::Vec2> m_home;  // of the large ones
  engine::Handle<engine::Button> m_SpeedUpCallsButton;

  int m_totalCalls = 0;
  std::vector<engine::Handle<LMCallReelView>> m_CallReels;
  float m_perBallDelay = 0.8f;
  bool m_bCanBeSpedUp = false, m_isSpinHeard = false, m_isLeaving = false;
  std::function<void()> m_speedUpCalls;
  IHudMenuViewAudio* m_audio = nullptr;
};
