#include "screens/boxes/GachaStoreItemView.h"

#include <fmt/format.h>

#include "assets/VexoImageCacher.h"
#include "core/LumoraGame.h"
#include "economy/daubers/Daubers.h"
#include "economy/items/ItemController.h"
#include "economy/items/RewardTables.h"
#include "screens/boxes/GachaTierView.h"
#include "store/boxes/GachaBox.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(GachaStoreItemView, m_gachaImage, m_costText, m_costIcon, m_nameText, m_drawsText, m_tiers,
                 m_tierTemplate, m_sureText)

void GachaStoreItemView::Setup(std::shared_ptr<GachaBox> box, std::size_t n, LumoraGame& game, VexoImageCacher& images,
                               OnBox onPurchase, OnBox onShowContent) {
  m_gachaBox = std::move(box);
  m_onPurchaseGacha = std::move(onPurchase);
  m_onShowGachaContent = std::move(onShowContent);
  const RDGachaBox& record = *m_gachaBox->m_gachaBox;
  images.DownloadImage(record.imageURL,
                       engine::Bind(this, [this, shown = m_gachaBox](bool success, engine::Sprite sprite) {
                         if (success && shown == m_gachaBox) m_gachaImage->SetSprite(std::move(sprite));
                       }));
  ShowPicture(m_costIcon, game.m_items->Get(record.currencyItem)->LargeImage());
  m_costText->ShowNumber(record.cost);
  m_nameText->SetText(record.name, true);
  m_drawsText->ShowWords(fmt::format("x{}", record.numRolls));
  ShowTiers(game, n);
}

void GachaStoreItemView::ShowTiers(LumoraGame& game, std::size_t n) {
  const auto& tiers = m_gachaBox->m_gachaBox->prizeTiers;
  float sum = 0;
  for (auto& tier : tiers) sum += tier.weight;
  if (m_sureText) m_sureText->GetObject().GetParent()->SetActive(false);
  for (auto& tier : tiers) {
    const auto group = game.m_rewardGroups->Get(tier.rewardGroup);
    if (!group || group->Rewards.empty()) continue;
    const std::string& item = group->Rewards[n % group->Rewards.size()].ItemName;
    engine::Object::Copy(*m_tierTemplate, m_tiers.Get())->Get<GachaTierView>()->Show(game, item, tier.weight / sum);
    const auto dauber = game.m_daubers->Get(item);
    if (tier.guarantee < 1 || !dauber || !m_sureText) continue;
    m_sureText->GetObject().GetParent()->SetActive(true);
    m_sureText->ShowWords(Translate("{0} {1} for Sure", {std::to_string(tier.guarantee),
                                                         Translate(std::string(engine::EnumName(dauber->rarity())))}));
  }
}
