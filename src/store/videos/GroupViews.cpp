/*
 * Counts the videos watched in each group of configurations and tells how many are left for the
 * day. Reading and recording both go through TryResetAdViewCounter first, so an outdated count is
 * never used. The item's activation time holds the beginning of the day here, while AdConfig keeps
 * the end there, so one item can't serve both.
 */
#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "engine/base/Log.h"
#include "store/videos/AdConfigs.h"
#include "store/videos/AdsController.h"

static constexpr int kDay = 86400;

// The count lies in an item of the group's name, whose activation time is when it began.
std::shared_ptr<MetadataItem> AdsController::TryResetAdViewCounter(const std::string& adsGroupReference) {
  auto views = m_game.m_inventory->GetItem<MetadataItem>(adsGroupReference);
  if (!views || views->Quantity() < 1 || views->ActivatedAt() == MetadataItem::DateUnset) return views;
  const int begin = views->ActivatedAt();
  // A day begun at 1000000 still counts at 1086399 and is cleared at 1086400. A beginning ahead of
  // the clock gives a negative difference, which would pass the first test, hence the second.
  if (m_game.GetTime() - begin < kDay && !m_game.m_time->LiesAhead(begin)) return views;
  m_game.m_inventory->ClearItem(adsGroupReference, "reset_ad_view_item", "n/a");
  views->SetActivatedAt(MetadataItem::DateUnset);
  return views;
}

int AdsController::MaxVideoAdCherryViews(const std::string& adsGroupReference) const {
  const auto config = m_game.m_adConfigs->GetAvailableAdConfig(adsGroupReference, false);
  return config ? config->MaxAdViews() : 0;
}

int AdsController::VideoAdCherryViewsRemaining(const std::string& adsGroupReference) {
  const auto views = TryResetAdViewCounter(adsGroupReference);
  // With a limit of 5 and 2 views, 3 remain. If no configuration fits any more the limit is 0 and
  // the result is -2, so zero isn't the lowest answer.
  return MaxVideoAdCherryViews(adsGroupReference) - (views ? views->Quantity() : 0);
}

void AdsController::RecordVideoAdView(const std::string& adsGroupReference) {
  const auto views = TryResetAdViewCounter(adsGroupReference);
  if (!views) return engine::LogError("Expected the ad rewards item to be meta, but it was not");
  m_game.m_inventory->Transaction(adsGroupReference, 1, "record_video_ad_view", "video_ad");
  // Only the first view of a day sets its beginning.
  if (views->ActivatedAt() == MetadataItem::DateUnset) views->SetActivatedAt(m_game.GetTime());
}
