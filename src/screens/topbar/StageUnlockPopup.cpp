/*
 * Announces a stage that has just been opened and lets the player go straight to it. Create fills
 * in name and picture and either shows the popup or, with `manualShow`, leaves that to the caller,
 * such as a queue. Whether the stage can be played is decided only on showing.
 */
#include "screens/topbar/StageUnlockPopup.h"

#include "core/LumoraGame.h"
#include "screens/base/LMCasualViewController.h"
#include "ui/sound/LMSoundController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(StageUnlockPopup, m_newStageImage, m_newStageName, m_playButton, m_downloadMessage)

StageUnlockPopup* StageUnlockPopup::Create(CasualViewController* controller, engine::Object* parent,
                                           std::shared_ptr<StageData> stageData, LMSoundController* audio,
                                           Done continueCallback, bool manualShow) {
  auto* popup = PopupView::Create<StageUnlockPopup>("StageUnlockPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->m_stageData = std::move(stageData);
  popup->m_audio = audio;
  popup->m_continueCallback = std::move(continueCallback);
  // Reads m_stageData, so it has to come after the assignments above.
  popup->Setup();
  if (!manualShow) popup->Show();
  return popup;
}

void StageUnlockPopup::Setup() {
  m_newStageName->SetText(m_stageData->m_stage->name, true);
  ShowPicture(m_newStageImage, m_stageData->m_assets->stageIconPath);
}

// Its art may have come while other popups were before it.
void StageUnlockPopup::OnShowStart(Done onShowComplete) {
  const bool isReady = m_stageData->IsDownloaded();
  // Either the button or the message is seen, never both.
  m_playButton->SetActive(isReady);
  m_downloadMessage->SetActive(!isReady);
  if (m_audio) m_audio->FireSoundEvent(LMSoundEvents::EventKey::OnStageUnlock);
  PopupView::OnShowStart(std::move(onShowComplete));
}

void StageUnlockPopup::OnPlayNowButtonClicked() {
  Hide();
  auto* screen = dynamic_cast<LMCasualViewController*>(GetParentController());
  // A screen that is already on its way elsewhere isn't redirected; the popup just closes.
  if (!screen || screen->IsLeaving()) return;
  // The round is prepared with this stage before the screen is told to leave for the setup.
  LumoraGame::Get()->PrepareRound(m_stageData);
  screen->LeaveFor(Scenes::GameSetup);
}
