// Pieces of a screen that an animator moves, or that fade in and out. They stay in place: don't set StartPosition.
#pragma once
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "ui/views/CasualViewBase.h"

// The animator's motion carries an AnimViewBaseShowBehaviour on the state in which the item appears and an
// AnimViewBaseHideBehaviour on the one in which it goes.
class CasualViewAnimated : public CasualViewItem {
  COMPONENT(CasualViewAnimated, CasualViewItem)
 protected:
  void OnShow(Done onShowComplete) override;
  void OnHide(Done onHideComplete) override;
  void OnHideFinished(Done onHideComplete) override;
  void OnLateFrame(float seconds) override;
  void OnDisable() override;

  engine::Handle<engine::Animator> AnimationController;
  std::string AnimatorBool = "Visible";

 private:
  Done m_end;  // of the show or hide that the animator plays
};

class CasualViewFadeItem : public CasualViewItem {
  COMPONENT(CasualViewFadeItem, CasualViewItem)
 protected:
  void OnShow(Done onShowComplete) override { FadeIn(OnShowDelay, std::move(onShowComplete)); }
  void OnHide(Done onHideComplete) override { FadeOut(OnHideDelay, std::move(onHideComplete)); }
  void FadeIn(float delay, Done onShowComplete);
  void FadeOut(float delay, Done onHideComplete);
  void UpdateAlpha(float alpha);

 private:
  engine::Handle<engine::CanvasGroup> m_FadeGroup;
};

// Begins at once, whatever its delays say.
class LMFadeViewItem : public CasualViewFadeItem {
  COMPONENT(LMFadeViewItem, CasualViewFadeItem)
 protected:
  void OnShow(Done onShowComplete) override { FadeIn(0, std::move(onShowComplete)); }
  void OnHide(Done onHideComplete) override { FadeOut(0, std::move(onHideComplete)); }
};
