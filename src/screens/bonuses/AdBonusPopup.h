// Offers more of a bonus that was just collected, for a video.
#pragma once
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class AdBonusPopup : public PopupView {
  COMPONENT(AdBonusPopup, PopupView)
  HANDLERS(AdBonusPopup, OnOkButtonPressed, ClosePopup)
 public:
  // None for players who aren't meant to see it. The callback comes once it has gone, whatever the player did.
  static AdBonusPopup* Create(CasualViewController* controller, engine::Object* parent, const std::string& rewardType,
                              int rewardQty, Done onHideComplete);
  void OnOkButtonPressed();

 protected:
  void OnHideFinished(Done onHideComplete) override;

 private:
  engine::Linked<LMText> m_title, m_message, m_bonusAmount, m_okButtonText, m_cancelButtonText;
  engine::Linked<LMButton> m_okButton;
  engine::Linked<engine::Object> m_bonusCelebrationEffect;
  std::string m_rewardType;
  int m_rewardQty = 0;
  Done m_onHideComplete;
};
