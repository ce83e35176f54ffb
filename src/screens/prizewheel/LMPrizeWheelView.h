#pragma once
#include "bingo/bonus/BonusRoundLogic.h"
#include "screens/bonus/WheelController.h"
#include "ui/views/CasualView.h"
#include "ui/widgets/LMButton.h"
#include "ui/widgets/NumberSpinner.h"

class LMPrizeWheelElementView : public WheelElement {
  COMPONENT(LMPrizeWheelElementView, WheelElement)
 public:
  void SkinElement(const WeightedValue& prize);

 private:
  engine::Linked<engine::Image> m_PrizeIcon;
  engine::Linked<LMText> m_PrizeQuantityText;
};

class LMPrizeWheelSpinController : public WheelController {
  COMPONENT(LMPrizeWheelSpinController, WheelController)
 public:
  void SetupPrizeWheel(std::vector<WeightedValue> prizes, LMSoundController* audio);
  void SpinPrizeWheel(const std::string& itemRef, float itemQty, Callback onComplete);
  float GetAngle(const std::string& itemRef, float itemQty) const;  // the middle of a wedge that shows this prize

 private:
  std::vector<WeightedValue> m_Rewards;
};

class LMPrizeWheelView : public CasualView {
  COMPONENT(LMPrizeWheelView, CasualView)
  HANDLERS(LMPrizeWheelView, OnStartButtonPressed)
 public:
  void Setup(BonusRoundLogic& logic, const std::vector<WeightedValue>& prizes);
  void OnStartButtonPressed();
  void OnRoundEnded(float value, const std::string& itemRef);

 protected:
  void OnHideFinished(Done onHideComplete) override;

 private:
  void OnPresentationFinished();
  void EmphasizeWinnings();
  void OnBonusRoundVisualsComplete();

  engine::Linked<LMText> m_multiplierText;
  engine::Linked<LMButton> m_spinButton;
  engine::Linked<LMPrizeWheelSpinController> m_wheelView;
  engine::Linked<engine::Image> m_CharacterArt;
  engine::Linked<engine::Animator> m_WinningsAnimator;
  engine::Linked<LMText> m_AnimatedMultiplierValue;
  engine::Linked<NumberSpinner> m_AnimatedWinningsValue;
  engine::Linked<engine::Image> m_AnimatedCurrencyIcon;

  BonusRoundLogic* m_logic = nullptr;  // of the scene's controller
  int m_prizeItemQty = 0;
};
