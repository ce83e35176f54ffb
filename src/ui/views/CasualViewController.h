// Shows a scene's screens one after the other. Each remembers the one before it, so that all can be walked back.
#pragma once
#include <deque>
#include <string>

#include "core/scenes/CasualSceneController.h"
#include "ui/views/CasualView.h"

class CasualViewController : public SceneViewController {
  COMPONENT(CasualViewController, SceneViewController)
 public:
  void Initialize(CasualSceneController& parentController) override;
  CasualGame* Game() const;
  CasualSceneController* GetSceneController() const { return m_sceneController.Get(); }
  const CasualSceneState* GetSceneState() const { return m_sceneState; }
  CasualView* GetActiveView() const { return m_activeView.Get(); }

  // The next one is the starting view, the active view's own successor, the first that was queued, or the one before.
  // While the active view is going already, nothing is shown any more.
  void ShowNext(bool hideCurrent);
  bool ShowPrev(bool hideCurrent);  // false when there is none
  void ActivateView(CasualView* nextView, bool setPrevious);
  void LoadView(CasualView& view) { m_queuedViews.push_back(&view); }
  bool CloseFrontMost(CasualViewBase* popup) const;  // asks all views, the front-most one first

  engine::Sprite GetActiveViewBackground() const;
  void SetPreviousViewBackground(engine::Sprite sprite) override;

 protected:
  engine::Handle<engine::Image> previousSceneBackground;  // the picture that stays while screens change
  engine::Handle<CasualView> m_startingView, m_activeView;

 private:
  CasualView* TakeNextView();
  void Leave(CasualView* next, bool hideCurrent, bool setPrevious);

  std::deque<engine::Handle<CasualView>> m_queuedViews;
  engine::Handle<CasualSceneController> m_sceneController;
  const CasualSceneState* m_sceneState = nullptr;
  bool m_bInitialized = false;
};
