// What the VIP tiers take, and what they bring.
#pragma once
#include "economy/vip/VIPTiers.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class CasualGame;

// How long the player is in a higher tier than his own points reach, since an event lifts him; empty when none does.
std::string TellVIPGift(const CasualGame& game);

class VIPStoreItemView : public engine::Component {
  COMPONENT(VIPStoreItemView, engine::Component)
 public:
  void Setup(const RDVIPTier& tier);
  void Mark(const std::string& words) { mark->ShowWords(words); }

 private:
  engine::Linked<engine::Image> VIPTierImage;
  engine::Linked<LMText> VIPTierLabel, VIPTierRequirements, VIPBonusText;
  engine::Handle<LMText> mark;  // on the player's own
};

class VIPStoreView : public CasualView {
  COMPONENT(VIPStoreView, CasualView)
 public:
  void Setup(const CasualGame& game);

 protected:
  void OnFrame(float seconds) override;  // an event that lifts the player may begin and end

 private:
  void ShowTiers();
  void MarkOwn();

  engine::Template itemTemplate, ownItemTemplate;
  engine::Linked<engine::Object> itemContainer;
  engine::Handle<const CasualGame> m_game;
  VIPTier m_own;
  std::vector<engine::Handle<VIPStoreItemView>> m_items;
  engine::Handle<VIPStoreItemView> m_ownItem;
  float m_untilRefresh = 0;
};
