#include "screens/splash/SplashView.h"

#include <algorithm>
#include <cmath>

#include "core/LumoraGame.h"
#include "engine/scene/World.h"
#include "screens/splash/SplashViewController.h"
#include "ui/sound/LMSoundController.h"

COMPONENT_FIELDS(SplashView, LoadingBar, LoginButtons, LoaderView, LoadingText)

void SplashView::OnShow(Done onShowComplete) {
  m_transitionStarted = false;
  LoadingBar->SetValue(0);
  SetButtonState(true);
  m_SplashViewController = dynamic_cast<SplashViewController*>(GetParentController());
  CasualView::OnShow(std::move(onShowComplete));
}

void SplashView::OnShowFinished(Done onShowComplete) {
  CasualView::OnShowFinished(std::move(onShowComplete));
  if (auto game = LumoraGame::Get(); game && game->audioController)
    game->audioController->FireSoundEvent(LMSoundEvents::EventKey::OnSplashScreenEnter);
}

void SplashView::SetButtonState(bool showLoginButtons) {
  LoginButtons->SetActive(showLoginButtons);
  LoaderView->SetActive(!showLoginButtons);
}

void SplashView::ReportLoading(float percent, bool isPackageStage, float animSpeed) {
  LoadingText->SetText(!isPackageStage  ? LumoraGame::Get()->GetLoadingString()
                       : percent < 0.9f ? "Getting latest content"
                                        : "Getting ready to Bingo!",
                       true, false);

  constexpr float kLoadShare = 0.7f;  // of the bar; the rest is for the downloads
  const float done = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 1.f);
  const float target = isPackageStage ? std::lerp(kLoadShare, 1.f, done) : kLoadShare * done;
  const float step = std::clamp(engine::World::Get().GetFrameTime() * animSpeed, 0.f, 1.f);
  const float from = LoadingBar->GetValue();
  LoadingBar->SetValue(std::max(from, std::lerp(from, target, step)));
}

void SplashView::OnLoadFinished(Done onComplete) {
  if (std::exchange(m_transitionStarted, true)) return;
  LoaderView->SetActive(false);
  Hide(std::move(onComplete));
}

void SplashView::StartOnClick() { m_SplashViewController->LoadGame(); }
void SplashView::FacebookOnClick() { m_SplashViewController->LoginViaFacebook(); }
