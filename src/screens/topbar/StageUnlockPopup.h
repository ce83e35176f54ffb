// Says that a new stage is open, and leads there at once if its art is on the device.
#pragma once
#include <memory>

#include "engine/draw/Image.h"
#include "stages/StageData.h"
#include "ui/popups/PopupView.h"
#include "ui/texts/LMText.h"

class LMSoundController;

class StageUnlockPopup : public PopupView {
  COMPONENT(StageUnlockPopup, PopupView)
  HANDLERS(StageUnlockPopup, OnContinueButtonClicked, OnPlayNowButtonClicked)
 public:
  // The controller is that of the screen behind it, which the player leaves for the stage. With `manualShow` whoever
  // made it shows it, such as a PopupQueue.
  static StageUnlockPopup* Create(CasualViewController* controller, engine::Object* parent,
                                  std::shared_ptr<StageData> stageData, LMSoundController* audio, Done continueCallback,
                                  bool manualShow);
  void OnContinueButtonClicked() { Hide(m_continueCallback); }
  void OnPlayNowButtonClicked();
  void ClosePopup() override { OnContinueButtonClicked(); }

 protected:
  void OnShowStart(Done onShowComplete) override;

 private:
  void Setup();

  engine::Linked<engine::Image> m_newStageImage;
  engine::Linked<LMText> m_newStageName;
  engine::Linked<engine::Object> m_playButton, m_downloadMessage;
  std::shared_ptr<StageData> m_stageData;
  engine::Handle<LMSoundController> m_audio;
  Done m_continueCallback;
};
