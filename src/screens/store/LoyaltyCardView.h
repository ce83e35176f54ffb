// The stamps that purchases have brought, and what a full card pays.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"

class LumoraGame;

class LoyaltyCardView : public engine::Component {
  COMPONENT(LoyaltyCardView, engine::Component)
  HANDLERS(LoyaltyCardView, OnCollectClicked)
 public:
  void Setup(LumoraGame& game, std::function<void()> onPaid);  // seen only while there is a card
  void OnCollectClicked();

 protected:
  void OnFrame(float seconds) override;

 private:
  void Refresh();

  engine::Template m_stampTemplate;
  engine::Linked<engine::Object> m_stampContainer, m_prize, m_collectButton;
  engine::Linked<LMText> m_timeText, m_prizeText, m_sumText;
  std::vector<engine::Handle<engine::Object>> m_stamps;  // seen when they are there
  engine::Handle<LumoraGame> m_game;
  std::function<void()> m_onPaid;
  float m_lowestPrice = 0;
  float m_untilRefresh = 0;
};
