// Paints what a card is made of in the colours of one rarity.
#pragma once
#include "engine/draw/Effects.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFile.h"
#include "refdata/records/DauberRecords.h"
#include "ui/colors/LMColorPallettes.h"

class RarityColors : public engine::Component {
  COMPONENT(RarityColors, engine::Component)
 public:
  void SetRarityColors(RDDauber::ItemRarity rarity);
  void Paint(LMColorPallettes palette);

 private:
  std::vector<engine::Handle<engine::Image>> m_grounds;  // of what is raised
  std::vector<engine::Handle<engine::Image>> m_tails;    // of ribbons
  std::vector<engine::Handle<engine::Shadow>> m_lips;
  engine::Linked<engine::Image> m_window;
  engine::Handle<engine::Image> m_light;
  std::vector<engine::Handle<engine::Text>> m_texts;
};
