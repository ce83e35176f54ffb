// A frame in the colours of a rarity.
#pragma once
#include "engine/scene/SceneFile.h"
#include "refdata/records/DauberRecords.h"
#include "ui/colors/LMColorPallettes.h"
#include "ui/widgets/GradientImage.h"

LMColorPallettes GetRarityPalette(RDDauber::ItemRarity rarity);

class RarityTierFrame : public engine::Component {
  COMPONENT(RarityTierFrame, engine::Component)
 public:
  void SetRarity(LMColorPallettes palette);
  void SetRarity(RDDauber::ItemRarity rarity) { SetRarity(GetRarityPalette(rarity)); }
  LMColorPallettes GetRarity() const { return m_rarity; }

 private:
  LMColorPallettes m_rarity = LMColorPallettes::MasteryRarity_Common;
  engine::Linked<engine::Image> m_topArea, m_outline;
  engine::Linked<GradientImage> m_gradient;
};
