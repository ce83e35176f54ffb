#pragma once
#include "bingo/bonus/BonusRoundLogic.h"
#include "screens/bonus/WheelController.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"
#include "ui/widgets/NumberSpinner.h"

class FiftyFiftyWheelElementView : public WheelElement {
  COMPONENT(FiftyFiftyWheelElementView, WheelElement)
 public:
  void SkinElement(float multiplier);

 private:
  engine::Linked<LMText> m_MultiplierText;
};

// Each multiplier stands on it twice, once in each colour.
class LMFiftyFiftyWheelController : public WheelController {
  COMPONENT(LMFiftyFiftyWheelController, WheelController)
 public:
  void SetupFiftyFiftyWheel(const std::vector<WeightedValue>& prizes, LMSoundController* audio);
  void SpinFiftyFiftyWheel(int winningColor, float winningMultiplier, bool win, Callback onComplete);
  float GetAngle(int color, float multiplier) const;

 private:
  struct LMFiftyFiftyWedgeData {
    float TargetAngle;  // its middle
    int ColorID;
    float Multiplier;
  };
  std::vector<LMFiftyFiftyWedgeData> m_Wedges;
};

class LMFiftyFiftyView : public CasualView {
  COMPONENT(LMFiftyFiftyView, CasualView)
  HANDLERS(LMFiftyFiftyView, OnPressButtonColorA, OnPressButtonColorB)
 public:
  void Setup(BonusRoundLogic& logic);
  void OnPressButtonColorA() { OnStartButtonPressed(FFColor::ColorA); }
  void OnPressButtonColorB() { OnStartButtonPressed(FFColor::ColorB); }
  void OnRoundEnded(bool win, float value);
  int GetTotalPayout() const;

 protected:
  void OnShowFinished(Done onShowComplete) override;
  void OnHideFinished(Done onHideComplete) override;

 private:
  enum class FFColor { ColorA, ColorB };
  void OnStartButtonPressed(FFColor color);
  void CheckAndHighlightButtons();
  void OnPresentationFinished(bool win);
  void OnResultAnimationComplete();
  void UpdatePayout(bool animate);
  void Reset();
  void EmphasizeWinnings();
  void EndBonusRoundVisuals();

  engine::Linked<LMButton> m_buttonColorA, m_buttonColorB;
  engine::Linked<engine::Image> m_CharacterArt;
  engine::Linked<engine::Animator> m_ButtonHighlightAnimator;
  engine::Handle<engine::Animator> m_ResultAnimator;
  engine::Linked<LMText> m_BonusGameMultiplier, m_multiplierText, m_betText;
  engine::Linked<NumberSpinner> m_payoutSpinner;
  engine::Linked<engine::Animator> m_sumAnimator;  // of what the wheel has brought so far
  engine::Linked<LMFiftyFiftyWheelController> m_wheel;
  engine::Linked<engine::Animator> m_WinningsAnimator;
  engine::Linked<LMText> m_AnimatedMultiplierValue;
  engine::Linked<NumberSpinner> m_AnimatedWinningsValue;

  BonusRoundLogic* m_logic = nullptr;  // of the scene's controller
  FFColor m_selectedColor = FFColor::ColorA;
  float m_totalMultiplier = 0;
  bool m_userInputRecieved = false;
};
