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
  if (!boost || game.m_vipController->GetCurrentVIPTier(true) == game.m_vipController->GetCurrentVIPTier(false))
    return {};
  return Translate("A gift: {0}", {CountDownTimer::FormatTime(boost->ResourceEndTime() - game.m_time->UtcNow())});
}

void VIPStoreView::Setup(const CasualGame& game) {
  const auto own = game.m_vipController->GetCurrentVIPTier(true);
  for (auto& tier : game.m_vipTiers->GetAllVIPTiers()) {
    const bool isOwn = tier == own;
    auto* item =
        engine::Object::Copy(isOwn ? *ownItemTemplate : *itemTemplate, itemContainer.Get())->Get<VIPStoreItemView>();
    item->Setup(*tier);
    if (!isOwn) continue;
    const std::string gift = TellVIPGift(game);
    item->Mark(gift.empty() ? Translate("Your Tier") : gift);
  }
}

void VIPStoreItemView::Setup(const RDVIPTier& tier) {
  const auto percent = std::lround((tier.PurchaseScaleMultiplier - 1) * 100);
  VIPTierLabel->ShowWords(Translate(tier.TierName.empty() ? "TIER {0}" : tier.TierName, {std::to_string(tier.Tier)}));
  VIPTierRequirements->ShowNumber(tier.RequiredVIPPoints);
  VIPBonusText->SetText(TextHelper::AddThousandsSeperators(percent) + "%", true);
  VIPTierImage->GetObject().SetActive(false);
  ShowPicture(VIPTierImage, tier.SmallIconPath, [image = engine::Handle(VIPTierImage)](bool success) {
    if (success && image) image->GetObject().SetActive(true);
  });
}
