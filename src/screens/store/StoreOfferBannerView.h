// Free coins for a video, so many times a day; then the time until the next one.
#pragma once
#include <functional>

#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/widgets/LMButton.h"

class LumoraGame;
class LMCasualViewController;

class StoreOfferBannerView : public engine::Component {
  COMPONENT(StoreOfferBannerView, engine::Component)
  HANDLERS(StoreOfferBannerView, OnClick)
 public:
  // Seen only when there is something to be had for this player.
  void Setup(LMCasualViewController& controller, LumoraGame& game, std::function<void()> onPaid);
  void OnClick();

 protected:
  void OnFrame(float seconds) override;

 private:
  void RefreshAdState();

  engine::Linked<LMButton> m_button;
  engine::Linked<LMText> m_timeRemainingText, m_coinAmountText;
  engine::Linked<engine::Object> m_coins;
  engine::Handle<LMCasualViewController> m_controller;
  engine::Handle<LumoraGame> m_game;
  std::function<void()> m_onPaid;
  float m_fRefreshTime = 1;
};
