#include "ui/views/CasualViewItems.h"

#include "engine/base/Log.h"
#include "engine/motion/AnimViewBehaviours.h"

COMPONENT_FIELDS(CasualViewAnimated, AnimationController, AnimatorBool)
COMPONENT_FIELDS(CasualViewFadeItem, m_FadeGroup)
COMPONENT_FIELDS(LMFadeViewItem)

void CasualViewAnimated::OnShow(Done onShowComplete) {
  GetObject().SetActive(true);
  if (!AnimationController) return OnShowFinished(std::move(onShowComplete));
  AnimationController->SetBool(AnimatorBool, true);
  auto* behaviour = AnimationController->GetHook<AnimViewBaseShowBehaviour>();
  // Below a parent that is off, or with a motion that doesn't tell, nobody would ever report the end.
  if (!behaviour) return OnShowFinished(std::move(onShowComplete));
  m_end = behaviour->OnShowFinished = LaterOnShowFinished(std::move(onShowComplete));
}

void CasualViewAnimated::OnHide(Done onHideComplete) {
  if (!AnimationController || !AnimationController->IsRunning()) return OnHideFinished(std::move(onHideComplete));
  AnimationController->SetBool(AnimatorBool, false);
  auto* behaviour = AnimationController->GetHook<AnimViewBaseHideBehaviour>();
  if (!behaviour) {
    engine::LogError("Error - you should be explicitly linking to the AnimViewBaseHideBehaviour component");
    return OnHideFinished(std::move(onHideComplete));
  }
  m_end = behaviour->OnHideFinished = LaterOnHideFinished(std::move(onHideComplete));
}

void CasualViewAnimated::OnHideFinished(Done onHideComplete) {
  m_currentState = ViewState::Inactive;
  GetObject().SetActive(false);
  if (onHideComplete) onHideComplete();
}

// What is shown again before it has begun to leave plays no motion, so no motion tells that it has arrived.
void CasualViewAnimated::OnLateFrame(float) {
  if (m_end && AnimationController && AnimationController->IsAtRest()) std::exchange(m_end, {})();
}

// An object that is switched off plays none, either.
void CasualViewAnimated::OnDisable() {
  if (auto end = std::exchange(m_end, {}); end && m_currentState == ViewState::Hiding) end();
}

void CasualViewFadeItem::UpdateAlpha(float alpha) {
  if (m_FadeGroup) m_FadeGroup->SetAlpha(alpha);
}

void CasualViewFadeItem::FadeIn(float delay, Done onShowComplete) {
  UpdateAlpha(0);
  GetObject().SetActive(true);
  Animate(
      ShowAnimationDuration, delay, ShowAnimationEaseType, [this](float share) { UpdateAlpha(share); },
      LaterOnShowFinished(std::move(onShowComplete)));
}

void CasualViewFadeItem::FadeOut(float delay, Done onHideComplete) {
  Animate(
      HideAnimationDuration, delay, HideAnimationEaseType, [this](float share) { UpdateAlpha(1 - share); },
      LaterOnHideFinished(std::move(onHideComplete)));
}
