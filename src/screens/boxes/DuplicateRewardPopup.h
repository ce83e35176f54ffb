// What a box refused to give, and what it gave instead.
#pragma once
#include "screens/boxes/GachaRewardView.h"
#include "store/boxes/GachaBox.h"
#include "ui/popups/PopupView.h"

class DuplicateRewardPopup : public PopupView {
  COMPONENT(DuplicateRewardPopup, PopupView)
  HANDLERS(DuplicateRewardPopup, OnOkButtonPressed)
 public:
  // Not shown yet.
  static DuplicateRewardPopup* Create(CasualViewController& controller, const GachaRollResult& result, Done okCallback);
  virtual void OnOkButtonPressed() { Hide(m_okCallback); }
  void ClosePopup() override { OnOkButtonPressed(); }
  static bool IsLevelledReward(const Reward& reward, LumoraGame& game);  // pieces of a dauber that has levels

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  engine::Linked<GachaRewardView> m_Duplicate, m_Earned;
  engine::Linked<engine::Image> m_picture;  // of what was earned
  Done m_okCallback;
};
