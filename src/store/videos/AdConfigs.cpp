/*
 * Finds the ad configuration that fits a player and counts the views against a day. TrackWatchedAd
 * books a view and sets the end of the day; GetAdViewCount clears the count once that end has
 * passed, so asking for the count can change the inventory. Configurations are chosen by order:
 * the first one of the right kind whose segments all fit is taken.
 */
#include "store/videos/AdConfigs.h"

#include <cmath>

#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "economy/items/RewardTables.h"
#include "economy/player/UserSegments.h"

static constexpr int DAY_IN_SECONDS = 86400;

int AdConfig::GetScaledPayoutQuantity(int userLevel) const {
  const auto levels = m_game.m_scaleSets->Get(m_referenceData->payoutScaleSetReference);
  // A payout of 100 with a scalar of 1.25 gives 125; fractions are rounded before the conversion
  // to int.
  return VexoMath::ToInt(std::round(double(PayoutQuantity()) * levels.GetScalarForBoundsValue(userLevel, 1)));
}

int AdConfig::GetAdViewCount() {
  const std::string& reference = m_referenceData->reference;
  auto views = m_game.m_inventory->GetItem<MetadataItem>(reference);
  if (!views) return 0;
  const int end = views->ActivatedAt();
  // With a first view at 1000000 the end is 1086400, and from that second on the count is cleared.
  // It is also cleared when the day's beginning, the end less 86400, lies ahead of the clock,
  // since such a count would last longer than a day.
  if (end != MetadataItem::DateUnset &&
      (m_game.GetTime() >= end || m_game.m_time->LiesAhead(double(end) - DAY_IN_SECONDS))) {
    m_game.m_inventory->ClearItem(reference, "reset_ad_view_item", "n/a");
    // The old end has to go too, or it would still be taken for the end of the next day.
    views->SetActivatedAt(MetadataItem::DateUnset);
  }
  return views->Quantity();
}

int AdConfig::GetNextViewTime() const {
  auto views = m_game.m_inventory->GetItem<MetadataItem>(m_referenceData->reference);
  // Without a running day the answer is the present, so a view can be had at once. Nothing is
  // cleared here, so a past end may be returned until GetAdViewCount has run.
  return views && views->ActivatedAt() != MetadataItem::DateUnset ? views->ActivatedAt() : m_game.GetTime();
}

void AdConfig::TrackWatchedAd() {
  m_game.m_inventory->Transaction(m_referenceData->reference, 1, "ads", "ad_view_tracking");
  auto views = m_game.m_inventory->GetItem<MetadataItem>(m_referenceData->reference);
  // Only the first view sets the end; later ones leave it alone, so the day doesn't grow with each
  // view.
  if (views && views->ActivatedAt() < 0) views->SetActivatedAt(VexoMath::Sum(m_game.GetTime(), DAY_IN_SECONDS));
}

std::shared_ptr<AdConfig> AdConfigs::Get(const std::string& reference) {
  return m_dataCache.Get(reference, [&]() -> std::shared_ptr<AdConfig> {
    auto table = Data().AdConfigs();
    auto record = table ? table->Get(reference) : nullptr;
    return record ? std::make_shared<AdConfig>(m_game, record) : nullptr;
  });
}

std::shared_ptr<AdConfig> AdConfigs::GetAvailableAdConfig(bool isInterstitial) {
  if (auto table = Data().AdConfigs())
    for (auto& config : table->GetDocuments())
      if (config->isIntersitialConfig == isInterstitial &&
          m_game.m_userSegments->FitsAll(config->userSegmentReferences))
        return Get(config->reference);
  return nullptr;
}

std::shared_ptr<AdConfig> AdConfigs::GetAvailableAdConfig(const std::string& adsGroupReference, bool isInterstitial) {
  const auto groups = Data().AdsConfigGroup();
  const auto group = groups ? groups->Get(adsGroupReference) : nullptr;
  const auto table = Data().AdConfigs();
  if (!group || !table) return nullptr;
  // Here the order within the group decides, not that of the table. References without a record
  // are passed over.
  for (auto& reference : group->adsConfigs)
    if (auto config = table->Get(reference); config && config->isIntersitialConfig == isInterstitial &&
                                             m_game.m_userSegments->FitsAll(config->userSegmentReferences))
      return Get(reference);
  return nullptr;
}
