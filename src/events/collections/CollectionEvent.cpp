#include "events/collections/CollectionEvent.h"

#include "assets/AssetBundleController.h"
#include "core/CasualGame.h"
#include "core/VexoMath.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "economy/player/UserSegments.h"
#include "events/live/HudIcons.h"
#include "refdata/CasualDataStoreModel.h"

using engine::DateTime, engine::TimeSpan;

static std::shared_ptr<const LobbyBanner> MakeBanner(const std::string& event, const RDCollectionEventData& dataSet,
                                                     const RDCollectionEventArt& art) {
  if (!dataSet.showLobbyBanner) return nullptr;
  RDLobbyBanner banner;
  banner.reference = event;
  banner.prefabPath = dataSet.lobbyBannerPrefabPath;
  banner.imagePath = art.stageBoosterIcon;
  banner.backgroundImagePath = art.backgroundImage;
  banner.themePath = dataSet.lobbyBannerThemePath;
  banner.maxShowCount = 1;
  banner.primaryText = art.displayName + " NOW OPEN!";
  banner.buttonText = "Open Event";
  banner.useCustomBackground = banner.showTimer = true;
  banner.bannerLocation = dataSet.lobbyBannerLocation;
  banner.imageType = dataSet.lobbyBannerImageType;
  return std::make_shared<LobbyBanner>(std::move(banner));
}

CollectionEvent::CollectionEvent(CasualGame& game, std::shared_ptr<const RDCollectionEvent> event)
    : GameEvent(game, event),
      m_event(std::move(event)),
      m_dataSet(m_game.CasualData()->CollectionEventDataSets()->Get(m_event->eventDataSet)),
      m_art(m_game.CasualData()->CollectionEventArtSets()->Get(m_event->eventArtSet)),
      m_rewardDistributor(m_game.m_rewardDistributors->Get(m_dataSet->rewardDistributor)),
      m_unmergedPoints(m_reference + "_point_unmerged"),
      m_mergedPoints(m_reference + "_point_merged"),
      m_tiers(m_dataSet->tiers) {
  m_hudIcon = m_game.m_hudIconController->GetHudIcon(m_art->hudIconReference);
  m_lobbyBanner = MakeBanner(m_reference, *m_dataSet, *m_art);
  std::ranges::stable_sort(m_tiers, {}, &RDCollectionEventData::CollectionEventTier::TierNumber);
}

// ---------- its time

bool CollectionEvent::IsResourceActive(bool ignoreLevelGate) {
  GetSchedule();  // a new iteration asks for the art without which the event stays off
  return GameEvent::IsResourceActive(ignoreLevelGate) && EnforceIterationTracking();
}

bool CollectionEvent::IsDisabled() const { return !m_game.m_assetController->IsBundleDownloaded(m_art->assetBundle); }

DateTime CollectionEvent::ResourceEndTime() {
  auto& schedule = GetSchedule();
  return schedule.EndTime() - TimeSpan::Days(schedule.IsValid() ? m_event->RewardCutoffDays : 0);
}

bool CollectionEvent::IsActiveForMode(const std::string& modeReference, DateTime time) {
  return ResourceStartTime() <= time && time < ResourceEndTime() &&
         m_rewardDistributor->GetModePointMultiplier(modeReference) > 0;
}

void CollectionEvent::DownloadAssetBundles() const {
  m_game.m_assetController->DownloadAssetBundle(m_art->assetBundle);
}

void CollectionEvent::OnIterationChanged(int newIteration, int /*lastIteration*/) {
  if (newIteration >= 0) DownloadAssetBundles();
}

// A ticket lets its owner collect as long as it lasts, and redeem after that. While the event runs anyway, it only
// makes it longer: another beginning would take the points away.
void CollectionEvent::SetTemporarySchedule(DateTime startTime, DateTime endTime, bool allowExtension) {
  ReopenWindow();
  endTime = endTime + TimeSpan::Days(m_event->RewardCutoffDays);
  if (auto& schedule = GetSchedule(); schedule.IsActive()) {
    startTime = schedule.StartTime();
    endTime = std::max(endTime, schedule.EndTime());
  }
  OpenWindow(startTime, endTime, allowExtension);
  EnforceIterationTracking();
}

void CollectionEvent::ReopenWindow() {
  const auto item = m_game.m_time->IsTimeAccurate() ? GetItem() : nullptr;
  if (!item || item->GetOpenUntil() <= std::max(m_game.GetTime(), m_openUntil)) return;
  OpenWindow(DateTime::FromUnix(std::atoi(item->collection_iteration().c_str())),
             DateTime::FromUnix(item->GetOpenUntil()), true);
}

// One that would close in the middle of the event, which has begun by itself meanwhile, lasts as long as the event:
// with its end all points would be cleared.
void CollectionEvent::OpenWindow(DateTime startTime, DateTime endTime, bool allowExtension) {
  const auto running = GetSchedule().GetOwnTimeSlot(endTime);
  if (running && running->m_startTimestamp < endTime) endTime = running->m_endTimestamp;
  GameEvent::SetTemporarySchedule(startTime, endTime, allowExtension);
  m_openUntil = endTime.ToUnix();
}

// ---------- points

std::shared_ptr<CollectionItem> CollectionEvent::GetItem() const {
  auto& inventory = *m_game.m_inventory;
  return inventory.HasItem(m_unmergedPoints) ? inventory.GetItem<CollectionItem>(m_unmergedPoints) : nullptr;
}
int CollectionEvent::GetUnmergedPoints() const { return m_game.m_inventory->QuantityOfItem(m_unmergedPoints); }
int CollectionEvent::GetMergedPoints() const { return m_game.m_inventory->QuantityOfItem(m_mergedPoints); }

int CollectionEvent::GetNotificationCount() {
  return GetUnmergedPoints() > 0 && (!GetPath().IsComplete(GetMergedPoints()) || IsUserLeaderboardOpen()) ? 1 : 0;
}

// Whether the event runs and the points are those of its iteration. Older ones are cleared, but never by a clock that
// no server has set: the points of six days could look old.
bool CollectionEvent::EnforceIterationTracking() {
  auto& inventory = *m_game.m_inventory;
  const int iteration = GetIteration();
  if (iteration < 0 || !m_game.m_time->IsTimeAccurate() || !inventory.IsReadyForUse()) return false;
  const auto item = inventory.GetItem<CollectionItem>(m_unmergedPoints);
  const auto known = item->collection_iteration(), current = std::to_string(iteration);
  if (!known.empty() && known != current) {
    inventory.ClearItem(m_unmergedPoints, "collection_event_rollover", "delete_old_iteration_items");
    inventory.ClearItem(m_mergedPoints, "collection_event_rollover", "delete_old_iteration_");
  }
  if (known != current || item->GetDuration() < 1) {
    item->SetIteration(current, int((ResourceEndTime() - ResourceStartTime()).TotalSeconds()));
    item->SetCurrentSegmentedScalar(FindSegment());
  }
  if (item->GetTierCosts().size() < m_tiers.size()) item->SetTierCosts(GetTierCosts());
  item->SetOpenUntil(std::min(m_openUntil, GetSchedule().EndTime().ToUnix()));
  return true;
}
