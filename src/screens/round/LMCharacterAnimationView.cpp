#include "screens/round/LMCharacterAnimationView.h"

#include "assets/VexoResourceManager.h"
#include "core/VexoTimer.h"
#include "screens/round/LMGameSceneController.h"
#include "ui/widgets/Picture.h"

using engine::Bind;

COMPONENT_FIELDS(LMCharacterAnimationView, m_TemplateAnimator, m_CharacterAnimator)

void LMCharacterAnimationView::Setup(VexoResourceManager& resources, const std::string& characterTemplatePath,
                                     const std::string& picturePath, float celebrationDelay,
                                     LMGameSceneController& sceneController) {
  m_bEnabled = !characterTemplatePath.empty();
  m_TemplateAnimator->SetActive(false);
  if (!m_bEnabled) return;
  m_gameSceneController = &sceneController;
  m_celebrationDelay = celebrationDelay;
  resources.LoadGameObject(characterTemplatePath,
                           Bind(this, [this, picturePath](bool success, const engine::Template& character) {
                             if (success) {
                               m_TemplateAnimator = engine::Object::Copy(*character, &GetObject());
                               m_CharacterAnimator = m_TemplateAnimator->Get<engine::Animator>();
                               ShowPicture(m_TemplateAnimator->Get<engine::Image>(), picturePath);
                             }
                             m_TemplateAnimator->SetActive(true);
                             if (m_CharacterAnimator) m_CharacterAnimator->SetBool("Visible", !m_isHidden);
                           }));
}

void LMCharacterAnimationView::SetVisible(bool visible) {
  if (!m_bEnabled || m_isHidden != visible) return;
  m_isHidden = !visible;
  if (m_CharacterAnimator) m_CharacterAnimator->SetBool("Visible", visible);
}

void LMCharacterAnimationView::Trigger(const char* name) {
  if (m_bEnabled && m_CharacterAnimator) m_CharacterAnimator->SetTrigger(name);
}

void LMCharacterAnimationView::OnBingosChanged(int count) {
  if (!m_bEnabled) return;
  m_currentBingoMaxTier = std::max(m_currentBingoMaxTier, count);
  if (!std::exchange(m_bingoCelebrationQueued, true))
    VexoTimer::SetTimeout(this, m_celebrationDelay, [this] { Celebrate(); });
}

void LMCharacterAnimationView::Celebrate() {
  m_gameSceneController->FireStageSound(LMSoundEvents::EventKey::OnCharacterCelebrate, 0);
  if (m_CharacterAnimator) m_CharacterAnimator->SetInt("BestBingoAchieved", m_currentBingoMaxTier);
  m_currentBingoMaxTier = 0;
  Trigger("BingoAchieved");
  m_bingoCelebrationQueued = false;
}
