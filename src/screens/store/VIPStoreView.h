// What the VIP tiers take, and what they bring.
#pragma once
#include "economy/vip/VIPTiers.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFile.h"
#include "ui/texts/LMText.h"
#include "ui/views/CasualView.h"

class VIPStoreItemView : public engine::Component {
  COMPONENT(VIPStoreItemView, engine::Component)
 public:
  void Setup(const RDVIPTier& tier);

 private:
  engine::Linked<engine::Image> VIPTierImage;
  engine::Linked<LMText> VIPTierLabel, VIPTierRequirements, VIPBonusText;
};

class VIPStoreView : public CasualView {
  COMPONENT(VIPStoreView, CasualView)
 public:
  void Setup(const VIPTiers& tiers);

 private:
  engine::Template itemTemplate;
  engine::Linked<engine::Object> itemContainer;
};
