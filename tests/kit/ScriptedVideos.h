// Videos that end as the test says:
//
//   auto state = ExternalAdProvider::ShowState::Skipped;
//   game->m_adController->SetExternalProvider(std::make_unique<ScriptedVideos>(state));
#pragma once
#include "store/videos/AdsController.h"

class ScriptedVideos : public ExternalAdProvider {
 public:
  explicit ScriptedVideos(ShowState& state) : m_state(state) {}
  std::string GetProviderName() const override { return "test"; }
  StockState GetPlacementState() const override { return StockState::Ready; }
  void DisplayVideoAd(OnComplete onComplete) override { onComplete(m_state); }

 private:
  ShowState& m_state;
};
