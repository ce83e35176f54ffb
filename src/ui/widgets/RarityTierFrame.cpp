#include "ui/widgets/RarityTierFrame.h"

COMPONENT_FIELDS(RarityTierFrame, m_topArea, m_outline, m_gradient)

void RarityTierFrame::SetRarity(LMColorPallettes palette) {
  m_rarity = palette;
  const auto colors = LMColorPalletteManager::GetPalletteByName(palette);
  if (colors.empty()) return;
  m_topArea->SetColor(colors[Background]);
  m_outline->SetColor(colors[Tab]);
  m_gradient->SetRise(colors[Gradient]);
}

LMColorPallettes GetRarityPalette(RDDauber::ItemRarity rarity) {
  return rarity == RDDauber::ItemRarity::Mastery
             ? LMColorPallettes::MasteryRarity_Master
             : LMColorPallettes(int(LMColorPallettes::MasteryRarity_Common) + int(rarity));
}
