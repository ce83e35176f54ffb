#include "screens/splash/SplashView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/World.h"
#include "screens/splash/SplashViewController.h"
#include "ui/sound/LMSoundController.h"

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
  if (isPackageStage && !std::exchange(bLoadingPackageStage, true)) LoadingBar->SetValue(0);
  LoadingText->SetText(!isPackageStage  ? LumoraGame::Get()->GetLoadingString()
                       : percent < 0.9f ? "Getting latest content"
                                        : "Getting ready to Bingo!",
                       true, false);

  const float target = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 1.f);
  const float from = std::min(LoadingBar->GetValue(), target);
  const float step = std::clamp(engine::World::Get().GetFrameTime() * animSpeed, 0.f, 1.f);
  LoadingBar->SetValue(from + (target - from) * step);
}

void SplashView::OnLoadFinished(Done onComplete) {
  if (std::exchange(m_transitionStarted, true)) return;
  LoaderView->SetActive(false);
  Hide(std::move(onComplete));
}

void SplashView::StartOnClick() { m_SplashViewController->LoadGame(); }
void SplashView::FacebookOnClick() { m_SplashViewController->LoginViaFacebook(); }
