#include "ui/widgets/RewardVis.h"

#include "assets/VexoResourceManager.h"
#include "core/CasualGame.h"
#include "core/VexoTimer.h"
#include "economy/items/ItemController.h"
#include "ui/texts/TextHelper.h"

void BaseRewardVis::SetupRewardVis(const Reward& reward, CasualGame& game) {
  const int quantity = reward.GetQuantity();
  const auto item = game.m_items->Get(reward.ItemName);
  if (m_ItemName) {
    m_ItemName->SetText(
        "You received " + TextHelper::AddThousandsSeperators(quantity) + " " + item->GetName(quantity) + "!", true);
  }
  if (!m_RewardImage) return;
  const std::string& picture = item->LargeImage().empty() ? item->SmallImage() : item->LargeImage();
  game.Resources()->LoadSprite(picture, engine::Bind(this, [this](bool success, engine::Sprite sprite) {
                                 RewardLoaded(success, std::move(sprite));
                               }));
}

void BaseRewardVis::RewardLoaded(bool /*success*/, engine::Sprite sprite) {
  if (!m_RewardImage) return;
  m_RewardImage->GetObject().SetActive(bool(sprite));
  if (sprite) m_RewardImage->SetSprite(std::move(sprite));
}

void StandardRewardVis::RewardLoaded(bool success, engine::Sprite sprite) {
  BaseRewardVis::RewardLoaded(success, std::move(sprite));
  VexoTimer::SetTimeout(this, 0.5f, [this] {
    if (m_Animation) m_Animation->SetBool("Visible", true);
  });
}
