// What may come out of a box: a rarity with one of its daubers, and how likely it is.
#pragma once
#include "engine/draw/Image.h"
#include "screens/boxes/RarityColors.h"
#include "ui/texts/LMText.h"

class LumoraGame;

class GachaTierView : public engine::Component {
  COMPONENT(GachaTierView, engine::Component)
 public:
  void Show(LumoraGame& game, const std::string& item, float chance);  // of 1

 private:
  engine::Linked<engine::Image> m_icon;
  engine::Handle<LMText> m_rarity;  // where it has room
  engine::Linked<LMText> m_chance;
  engine::Linked<RarityColors> m_colors;
};
