// Presents one reward.
#pragma once
#include "ui/popups/PopupView.h"
#include "ui/widgets/RewardVis.h"

class LMSoundController;

class RewardPopup : public PopupView {
  COMPONENT(RewardPopup, PopupView)
  HANDLERS(RewardPopup, OnOkButtonPressed, ClosePopup)
 public:
  static RewardPopup* Create(CasualViewController* controller, engine::Object* parent, const Reward& reward,
                             Done okCallback, const std::string& okText);
  virtual void OnOkButtonPressed() { Hide(m_okCallback); }
  void ClosePopup() override { OnOkButtonPressed(); }

 protected:
  void OnShowStart(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;

 private:
  void Setup(const Reward& reward, Done okCallback, const std::string& okText);

  engine::Handle<BaseRewardVis> m_StandardRewardVis, m_LevelledRewardVis;
  engine::Handle<LMText> m_okButtonText;
  engine::Handle<LMSoundController> m_audio;
  Done m_okCallback;
};
