// Stands in for a maker of advertisements: shows a short clip of the game's own, which can be skipped.
#pragma once
#include "engine/scene/SceneFile.h"
#include "engine/ui/Slider.h"
#include "store/videos/AdsController.h"
#include "ui/popups/PopupView.h"

class LocalVideos : public ExternalAdProvider {
 public:
  // Who was made without a network has no videos, as long as he lives.
  explicit LocalVideos(bool isOnline);
  std::string GetProviderName() const override { return "platform_ads"; }
  StockState GetPlacementState() const override { return m_state; }
  void DisplayVideoAd(OnComplete onComplete) override;

 private:
  const StockState m_state;
};

class VideoClip : public PopupView {
  COMPONENT(VideoClip, PopupView)
  HANDLERS(VideoClip, ClosePopup)
 public:
  void Play(ExternalAdProvider::OnComplete onComplete);
  void ClosePopup() override { End(ExternalAdProvider::ShowState::Skipped); }

 protected:
  void OnFrame(float seconds) override;
  void OnDestroy() override;

 private:
  void End(ExternalAdProvider::ShowState state);

  engine::Linked<engine::Slider> m_progress;
  float m_length = 8;  // seconds
  float m_played = 0;
  ExternalAdProvider::OnComplete m_onComplete;
};
