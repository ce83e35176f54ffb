/*
 * Lists the VIP tiers and marks the one the player is in. Once a second the current tier is
 * compared with the one last drawn: a change rebuilds all cards, otherwise only the mark is
 * written again, which keeps the remaining time of a gift moving.
 */
#include "screens/store/VIPStoreView.h"

#include <cmath>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/vip/VIPController.h"
#include "events/live/VIPTierBoostEvents.h"
#include "ui/texts/CountDownTimer.h"
#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(VIPStoreItemView, VIPTierImage, VIPTierLabel, VIPTierRequirements, VIPBonusText, mark)
COMPONENT_FIELDS(VIPStoreView, itemTemplate, ownItemTemplate, itemContainer)

std::string TellVIPGift(const CasualGame& game) {
  const auto boost = game.m_vipTierBoostEvents->GetActiveVIPTierBoost();
  // A boost can be active and still lift nobody, when the tier with it and the tier without it are
  // the same.
  if (!boost || game.m_vipController->GetCurrentVIPTier(true) == game.m_vipController->GetCurrentVIPTier(false))
    return {};
  return Translate("A gift: {0}", {CountDownTimer::FormatBriefly(boost->ResourceEndTime() - game.m_time->UtcNow())});
}

void VIPStoreView::Setup(const CasualGame& game) {
  m_game = &game;
  ShowTiers();
}

void VIPStoreView::OnFrame(float seconds) {
  m_untilRefresh -= seconds;
  if (m_untilRefresh > 0) return;
  m_untilRefresh = 1;
  m_own == m_game->m_vipController->GetCurrentVIPTier(true) ? MarkOwn() : ShowTiers();
}

void VIPStoreView::ShowTiers() {
  // The list is emptied before the old cards are destroyed, so m_items never holds cards of two
  // builds.
  for (auto& item : std::exchange(m_items, {})) item->GetObject().Destroy();
  m_own = m_game->m_vipController->GetCurrentVIPTier(true);
  for (auto& tier : m_game->m_vipTiers->GetAllVIPTiers()) {
    auto& look = tier == m_own ? *ownItemTemplate : *itemTemplate;
    m_items.push_back(engine::Object::Copy(look, itemContainer.Get())->Get<VIPStoreItemView>());
    m_items.back()->Setup(*tier);
    if (tier == m_own) m_ownItem = m_items.back();
  }
  MarkOwn();
}

void VIPStoreView::MarkOwn() {
  const std::string gift = TellVIPGift(*m_game);
  if (m_ownItem) m_ownItem->Mark(gift.empty() ? Translate("Your Tier") : gift);
}

void VIPStoreItemView::Setup(const RDVIPTier& tier) {
  // A multiplier of 1.15 gives 15. Rounding matters, since the product may come out just below the
  // whole number and would lose 1 if cut off.
  const auto percent = std::lround((tier.PurchaseScaleMultiplier - 1) * 100);
  VIPTierLabel->ShowWords(Translate(tier.TierName.empty() ? "TIER {0}" : tier.TierName, {std::to_string(tier.Tier)}));
  VIPTierRequirements->ShowNumber(tier.RequiredVIPPoints);
  VIPBonusText->SetText(TextHelper::AddThousandsSeperators(percent) + "%", true);
  VIPTierImage->GetObject().SetActive(false);
  // The picture may arrive after ShowTiers has destroyed this card, so the callback holds a handle
  // and tests it.
  ShowPicture(VIPTierImage, tier.SmallIconPath, [image = engine::Handle(VIPTierImage)](bool success) {
    if (success && image) image->GetObject().SetActive(true);
  });
}
