#include "screens/boxes/GachaTierView.h"

#include <cmath>
#include <fmt/format.h>

#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(GachaTierView, m_icon, m_rarity, m_chance, m_colors)

void GachaTierView::Show(LumoraGame& game, const std::string& item, float chance) {
  const auto thing = game.m_items->Get(item);
  const auto dauber = game.m_daubers->Get(item);
  ShowPicture(m_icon, thing->LargeImage());
  if (m_rarity) m_rarity->SetText(dauber ? std::string(engine::EnumName(dauber->rarity())) : thing->NamePlural(), true);
  m_chance->ShowWords(fmt::format("{:g}%", std::round(chance * 1000) / 10));
  if (dauber) m_colors->SetRarityColors(dauber->rarity());
}
