#include "screens/boxes/RarityColors.h"

#include "ui/widgets/RarityTierFrame.h"

COMPONENT_FIELDS(RarityColors, m_grounds, m_tails, m_lips, m_window, m_light, m_texts)

void RarityColors::SetRarityColors(RDDauber::ItemRarity rarity) { Paint(GetRarityPalette(rarity)); }

void RarityColors::Paint(LMColorPallettes palette) {
  const auto colors = LMColorPalletteManager::GetPalletteByName(palette);
  if (colors.size() < ShadeCount) return;
  for (auto& ground : m_grounds) {
    ground->SetGradient(colors[Tab], colors[Background]);
    ground->SetDeep(colors[Gradient]);
  }
  for (auto& tail : m_tails) tail->SetGradient(colors[Lowlight], colors[Shadow]);
  for (auto& lip : m_lips) lip->SetEffectColor(colors[Shadow]);
  m_window->SetColor(colors[Highlight]);
  m_window->SetGradient({}, colors[Tab]);
  if (m_light) m_light->SetColor(colors[Tab]);
  for (auto& text : m_texts) text->SetOutline(colors[Shadow]);
}
