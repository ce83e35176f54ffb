// Presents a new dauber, which can be put to use at once.
#pragma once
#include "engine/draw/Image.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class LMSoundController;

class DauberUnlockPopup : public PopupView {
  COMPONENT(DauberUnlockPopup, PopupView)
  HANDLERS(DauberUnlockPopup, OnCloseClicked, OnEquipButtonClicked, ClosePopup)
 public:
  static DauberUnlockPopup* Create(CasualViewController* controller, engine::Object* parent,
                                   const std::string& dauberRef, LMSoundController* audio, Done continueCallback);
  void OnCloseClicked() { Hide(m_continueCallback); }
  void ClosePopup() override { OnCloseClicked(); }
  void OnEquipButtonClicked();

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  void Setup(const std::string& dauberRef, LMSoundController* audio, Done continueCallback);

  engine::Handle<engine::Image> m_dauberImage, m_dauberEchoImage;
  engine::Handle<LMText> m_tierText;
  std::string m_dauberRef;
  engine::Handle<LMSoundController> m_audio;
  Done m_continueCallback;
};
