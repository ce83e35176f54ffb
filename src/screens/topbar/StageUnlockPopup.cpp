#include "screens/topbar/StageUnlockPopup.h"

#include "assets/AssetBundleController.h"
#include "assets/VexoResourceManager.h"
#include "bingo/round/LMGameLogicConfig.h"
#include "core/LumoraGame.h"
#include "core/scenes/CasualSceneManager.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualView.h"

StageUnlockPopup* StageUnlockPopup::Create(CasualViewController* controller, engine::Object* parent,
                                           CasualView* mainView, std::shared_ptr<StageData> stageData,
                                           LMSoundController* audio, Done continueCallback, bool manualShow) {
  auto* popup = PopupView::Create<StageUnlockPopup>("StageUnlockPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->m_mainView = mainView;
  popup->m_stageData = std::move(stageData);
  popup->m_audio = audio;
  popup->m_continueCallback = std::move(continueCallback);
  popup->Setup();
  if (!manualShow) popup->Show();
  return popup;
}

void StageUnlockPopup::Setup() {
  SetManaged(true);
  m_newStageName->SetText(m_stageData->m_stage->name, true);
  LumoraGame::Get()->Resources()->LoadSprite(m_stageData->m_assets->stageIconPath,
                                             engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                                               if (success) m_newStageImage->SetSprite(std::move(sprite));
                                             }));
  const bool isReady = IsDownloaded();
  m_playButton->SetActive(isReady);
  m_downloadMessage->SetActive(!isReady);
}

bool StageUnlockPopup::IsDownloaded() const {
  const auto bundle = LumoraGame::Get()->m_assetController->GetBundle(m_stageData->m_assets->assetBundle);
  return bundle && bundle->status == AssetBundleData::Status::Downloaded;
}

void StageUnlockPopup::OnShowStart(Done onShowComplete) {
  if (m_audio) m_audio->FireSoundEvent(LMSoundEvents::EventKey::OnStageUnlock);
  PopupView::OnShowStart(std::move(onShowComplete));
}

void StageUnlockPopup::OnPlayNowButtonClicked() {
  const auto game = LumoraGame::Get();
  game->m_gameLogicConfig = std::make_shared<LMGameLogicConfig>(m_stageData);
  Done open = [game] { game->m_sceneManager->LoadScene(LumoraGame::GetSceneName(Scenes::GameSetup)); };
  if (!m_mainView) return Hide(open);
  Hide();
  m_mainView->Hide(open);
}
