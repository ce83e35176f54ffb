// A full screen. Its scene's view controller shows one at a time.
#pragma once
#include "engine/draw/Image.h"
#include "ui/views/CasualViewBase.h"

class CasualViewController;

class CasualView : public CasualViewBase {
  COMPONENT(CasualView, CasualViewBase)
  HANDLERS(CasualView, OnCloseClicked)
 public:
  void Initialize(CasualViewController* parentController, CasualView* previousView, bool setPreviousView);
  void OnCloseClicked() { Hide(); }
  // Closes what was opened from this view and lies over the screen, such as a menu, or over the given popup. False:
  // there is nothing.
  virtual bool CloseFrontMost(CasualViewBase* /*popup*/) { return false; }

  CasualViewController* GetParentController() const;
  CasualView* GetPreviousView() const { return m_previousView.Get(); }
  CasualView* GetNextView() const { return m_nextView.Get(); }
  engine::Image* GetBackground() const { return Background.Get(); }

 protected:
  void OnShowFinished(Done onShowComplete) override;
  void OnHideStart(Done onHideComplete) override;
  void OnHideFinished(Done onHideComplete) override;
  virtual void HandleSceneState() {}  // after every show: what the scene was opened with is in the controller

  engine::Handle<engine::Image> Background;
  engine::Handle<CasualView> m_nextView;      // the screen that follows this one
  engine::Handle<CasualView> m_previousView;  // the one that was active before
  engine::Handle<CasualViewController> m_parentController;
};
