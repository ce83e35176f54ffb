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

 private:
  engine::Template itemTemplate, ownItemTemplate;
  engine::Linked<engine::Object> itemContainer;
};
