#include "screens/store/VIPStoreView.h"

#include <cmath>

#include "ui/texts/TextHelper.h"
#include "ui/texts/Translate.h"
#include "ui/widgets/Picture.h"

COMPONENT_FIELDS(VIPStoreItemView, VIPTierImage, VIPTierLabel, VIPTierRequirements, VIPBonusText)
COMPONENT_FIELDS(VIPStoreView, itemTemplate, itemContainer)

void VIPStoreView::Setup(const VIPTiers& tiers) {
  for (auto& tier : tiers.GetAllVIPTiers())
    engine::Object::Copy(*itemTemplate, itemContainer.Get())->Get<VIPStoreItemView>()->Setup(*tier);
}

void VIPStoreItemView::Setup(const RDVIPTier& tier) {
  const auto percent = std::lround((tier.PurchaseScaleMultiplier - 1) * 100);
  VIPTierLabel->SetText(Translate(tier.TierName.empty() ? "TIER {0}" : tier.TierName, {std::to_string(tier.Tier)}),
                        false);
  VIPTierRequirements->SetText(TextHelper::AddThousandsSeperators(tier.RequiredVIPPoints), true);
  VIPBonusText->SetText(TextHelper::AddThousandsSeperators(percent) + "%", true);
  VIPTierImage->GetObject().SetActive(false);
  ShowPicture(VIPTierImage, tier.SmallIconPath, [image = engine::Handle(VIPTierImage)](bool success) {
    if (success && image) image->GetObject().SetActive(true);
  });
}
