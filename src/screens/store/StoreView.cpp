/*
 * Fills a store page with a card for each item and keeps the amounts on the cards in step with the
 * VIP bonus. The page picks a template for each item; the card then looks up its goods once, shows
 * them with the bonus added, and asks twice a second whether the scale factor has moved.
 * ShowRewards stores what it shows, and the purchase callback is given that same value.
 */
#include "screens/store/StoreView.h"

#include <fmt/format.h>

#include "bonuses/stamps/LoyaltyCards.h"
#include "core/LumoraGame.h"
#include "economy/vip/VIPController.h"
#include "engine/base/Log.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(StoreItemView, m_rewardImage, m_rewardAmountText, m_VIPImage, m_VIPAmount, m_priceText, m_bonusDisplay,
                 m_bonusText, m_treat)
COMPONENT_FIELDS(StoreView, m_storeItemTemplate, m_bestItemTemplate, m_treatTemplate, m_bestTreatTemplate,
                 m_storeItemContainer)

void StoreView::Setup(LumoraGame& game, const Store& store, StoreItemView::OnClick onClick) {
  for (auto& item : store.items) {
    const bool isBest = item == store.items.back();
    auto& look = item->isDrawn() ? (isBest ? m_bestTreatTemplate : m_treatTemplate)
                                 : (isBest ? m_bestItemTemplate : m_storeItemTemplate);
    engine::Object::Copy(*look, m_storeItemContainer.Get())->Get<StoreItemView>()->Setup(game, item, onClick);
  }
}

void StoreItemView::Setup(LumoraGame& game, std::shared_ptr<const StoreItem> storeItem, OnClick onClick) {
  m_game = &game;
  m_storeItem = std::move(storeItem);
  m_onClickCallback = std::move(onClick);
  const auto& data = *m_storeItem->m_storeItemData;
  if (!data.imagePath.empty()) ShowPicture(m_rewardImage, data.imagePath);
  m_bonusDisplay->SetActive(!data.bannerText.empty());
  m_bonusText->ShowWords(Translate(data.bannerText));
  // Kept without the bonus, so that each refresh starts from the plain goods; adding it to
  // m_rewards again would pile bonus upon bonus. A failed lookup becomes an empty group, and the
  // card then shows its name instead of an amount.
  m_goods = game.m_stores->GetGoods(*m_storeItem).value_or(RewardGroup());
  if (m_goods.Rewards.empty()) engine::LogError("Error no rewards in StoreItem: {}", data.reference);
  ShowRewards(game.m_stores->AddVIPBonus(m_goods));

  const std::string product = m_storeItem->vendorProductId();
  const bool isStoreReady = game.m_paymentProvider->IsIAPInitialized();
  if (!isStoreReady && !product.empty()) engine::LogError("Problem with vendorid: \"{}'", product);
  // Until the payment provider is ready, or when there is no product id, the listed cost stands
  // in: 5 becomes "$5.00".
  m_priceText->ShowWords(isStoreReady && !product.empty() ? game.m_paymentProvider->GetFormattedPrice(product)
                                                          : fmt::format("${:.2f}", m_storeItem->cost()));
}

void StoreItemView::OnFrame(float seconds) {
  m_untilRefresh -= seconds;
  if (m_untilRefresh > 0) return;
  m_untilRefresh = 0.5f;
  auto rewards = m_game->m_stores->AddVIPBonus(m_goods);
  if (rewards.scaleFactor != m_rewards.scaleFactor) ShowRewards(std::move(rewards));
}

// VIP points have a place of their own, and a stamp comes with all that is sold.
static std::vector<Reward> WithoutExtras(std::vector<Reward> rewards) {
  // The list was taken by value, so m_rewards, which is what gets sold, keeps its points and its
  // stamp.
  std::erase_if(rewards, [](auto& reward) {
    return reward.ItemName == VIPController::VIP_POINTS_ITEM || reward.ItemName == LoyaltyCard::STAMP_ITEM;
  });
  return rewards;
}

void StoreItemView::ShowRewards(RewardGroup rewards) {
  m_rewards = std::move(rewards);
  const auto& things = m_rewards.Rewards;
  const bool isNamed = things.empty() || m_storeItem->isDrawn();
  m_rewardAmountText->ShowWords(isNamed ? Translate(m_storeItem->m_storeItemData->name)
                                        : TextHelper::AddThousandsSeperators(things[0].GetQuantity()));
  if (m_treat) m_treat->Show(*m_game, WithoutExtras(things));
  auto& vip = *m_game->m_vipController;
  // Counted from the rewards with the bonus in them; 0 hides the picture, also when VIP is
  // switched off.
  const int points = vip.IsEnabled() ? vip.GetVipPointsInRewards(m_rewards) : 0;
  m_VIPImage->SetActive(points > 0);
  m_VIPAmount->ShowNumber(points);
}
