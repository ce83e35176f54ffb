// The first screen that players see: two ways to start, and then how far the game has loaded.
#pragma once
#include "engine/ui/Slider.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class SplashViewController;

class SplashView : public CasualView {
  COMPONENT(SplashView, CasualView)
  HANDLERS(SplashView, StartOnClick, FacebookOnClick)
 public:
  void StartOnClick();
  void FacebookOnClick();

  void SetButtonState(bool showLoginButtons);
  void HideLoader() { LoaderView->SetActive(false); }  // while nothing loads
  // The bar moves towards `percent` (0 to 1) of its stage, the faster the larger `animSpeed` is, and never back.
  void ReportLoading(float percent, bool isPackageStage, float animSpeed);
  void OnLoadFinished(Done onComplete);  // the first call hides the view

 protected:
  void OnShow(Done onShowComplete) override;
  void OnShowFinished(Done onShowComplete) override;

 private:
  engine::Linked<engine::Slider> LoadingBar;
  engine::Linked<engine::Object> LoginButtons, LoaderView;
  engine::Linked<LMText> LoadingText;
  engine::Handle<SplashViewController> m_SplashViewController;
  bool m_transitionStarted = false;
};
