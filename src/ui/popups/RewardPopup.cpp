#include "ui/popups/RewardPopup.h"

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "ui/sound/LMSoundController.h"
#include "ui/views/CasualViewController.h"

COMPONENT_FIELDS(RewardPopup, m_StandardRewardVis, m_LevelledRewardVis, m_okButtonText)

RewardPopup* RewardPopup::Create(CasualViewController* controller, engine::Object* parent, const Reward& reward,
                                 Done okCallback, const std::string& okText) {
  auto* popup = PopupView::Create<RewardPopup>("RewardPopupTemplate", controller, parent);
  if (!popup) return nullptr;
  popup->Setup(reward, std::move(okCallback), okText);
  popup->Show();
  return popup;
}

void RewardPopup::Setup(const Reward& reward, Done okCallback, const std::string& okText) {
  auto game = LumoraGame::Get();
  m_audio = game->audioController;
  if (m_okButtonText) m_okButtonText->SetText(okText, true);
  m_okCallback = std::move(okCallback);

  const auto dauber = game->m_daubers->Get(reward.ItemName);
  const bool isLevelled = dauber && dauber->HasLevels();
  if (m_StandardRewardVis) m_StandardRewardVis->GetObject().SetActive(!isLevelled);
  if (m_LevelledRewardVis) m_LevelledRewardVis->GetObject().SetActive(isLevelled);
  if (auto& visual = isLevelled ? m_LevelledRewardVis : m_StandardRewardVis) visual->SetupRewardVis(reward, *game);
}

void RewardPopup::OnShowStart(Done onShowComplete) {
  if (m_audio) m_audio->FireSoundEvent(LMSoundEvents::EventKey::OnRewardPopupShow);
  PopupView::OnShowStart(std::move(onShowComplete));
}

void RewardPopup::OnHideStart(Done onHideComplete) {
  if (m_audio) m_audio->FireSoundEvent(LMSoundEvents::EventKey::OnRewardPopupCollect);
  PopupView::OnHideStart(std::move(onHideComplete));
}
