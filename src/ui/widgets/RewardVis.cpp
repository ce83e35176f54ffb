#include "ui/widgets/RewardVis.h"

#include "core/CasualGame.h"
#include "core/VexoTimer.h"
#include "economy/items/ItemController.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(BaseRewardVis, m_RewardImage, m_ItemName)
COMPONENT_FIELDS(StandardRewardVis, m_Animation)

void BaseRewardVis::SetupRewardVis(const Reward& reward, CasualGame& game) {
  const int quantity = reward.GetQuantity();
  const auto item = game.m_items->Get(reward.ItemName);
  if (m_ItemName) {
    m_ItemName->ShowWords(Translate(
        "You received {0} {1}!", {TextHelper::AddThousandsSeperators(quantity), Translate(item->GetName(quantity))}));
  }
  const std::string& picture = item->LargeImage().empty() ? item->SmallImage() : item->LargeImage();
  ShowPicture(m_RewardImage, picture, engine::Bind(this, [this](bool success) { RewardLoaded(success); }));
}

void BaseRewardVis::RewardLoaded(bool success) { m_RewardImage->GetObject().SetActive(success); }

void StandardRewardVis::RewardLoaded(bool success) {
  BaseRewardVis::RewardLoaded(success);
  VexoTimer::SetTimeout(this, 0.5f, [this] {
    if (m_Animation) m_Animation->SetBool("Visible", true);
  });
}
