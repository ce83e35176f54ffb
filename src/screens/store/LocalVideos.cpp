#include "screens/store/LocalVideos.h"

#include <algorithm>

#include "core/scenes/CasualSceneManager.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"

using State = ExternalAdProvider::ShowState;

COMPONENT_FIELDS(VideoClip, m_progress, m_length)

LocalVideos::LocalVideos(bool isOnline) : m_state(isOnline ? StockState::Ready : StockState::NotAvailable) {
  if (!isOnline)
    engine::LogInfo("PlatformAdsController - Trying to initialize while offline, skipping initialization...");
}

void LocalVideos::DisplayVideoAd(OnComplete onComplete) {
  engine::LogInfo("PlatformAdsController::DisplayVideoAd = True");
  auto* canvas = CasualSceneManager::GetCanvas();
  auto* clip = canvas ? PopupView::Create<VideoClip>("store/clip", nullptr, &canvas->GetObject()) : nullptr;
  clip ? clip->Play(std::move(onComplete)) : onComplete(State::Failed);
}

void VideoClip::Play(ExternalAdProvider::OnComplete onComplete) {
  m_onComplete = std::move(onComplete);
  Show();
}

void VideoClip::OnFrame(float seconds) {
  if (!m_onComplete) return;
  m_played += seconds;
  m_progress->SetValue(std::min(1.f, m_played / m_length));
  if (m_played >= m_length) End(State::Finished);
}

void VideoClip::End(State state) {
  auto onComplete = std::exchange(m_onComplete, nullptr);
  if (!onComplete) return;
  engine::LogInfo("PlatformAdsController::OnPlatformAdComplete [{}]", engine::EnumName(state));
  Hide([=] { onComplete(state); });
}

// The screen went before the clip was over.
void VideoClip::OnDestroy() {
  PopupView::OnDestroy();
  if (auto onComplete = std::exchange(m_onComplete, nullptr)) onComplete(State::Skipped);
}
