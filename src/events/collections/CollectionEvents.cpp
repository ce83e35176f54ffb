#include "events/collections/CollectionEvents.h"

#include "core/CasualGame.h"
#include "engine/base/Log.h"
#include "events/boards/LeaderboardController.h"
#include "events/boards/LeaderboardPrizes.h"
#include "events/schedules/EventSchedules.h"

CollectionEvents::CollectionEvents(CasualGame& game, CasualDataStoreController* dataStoreController)
    : EventDepotController(dataStoreController), m_game(game) {
  game.m_signalsAndStorageController->RegisterListener(this);
  game.m_leaderboardController->RegisterListener(engine::Bind(this, [this](const LeaderboardDefinition& leaderboard,
                                                                           int rank, const std::string&) {
    if (leaderboard.Source() != CollectionEvent::COLLECTION_EVENT_USER_LEADERBOARD_SOURCE) return;
    const auto event = Get(leaderboard.ParentReference());
    const auto prizes = event && event->HasUserLeaderboard() ? event->GetUserLeaderboard().m_rewards : std::nullopt;
    if (prizes)
      PayLeaderboardPrize(m_game, leaderboard, rank, *prizes, "You Won a Prize From a Collection Event Leaderboard!");
  }));
}

std::shared_ptr<CollectionEvent> CollectionEvents::Get(const std::string& reference) {
  auto event = EventDepotController::Get(reference);
  if (event) event->ReopenWindow();
  return event;
}

std::shared_ptr<CollectionEvent> CollectionEvents::Create(const std::string& reference) {
  const auto record = GetDepot()->Get(reference);
  const auto dataSet = record ? Data().CollectionEventDataSets()->Get(record->eventDataSet) : nullptr;
  if (!dataSet) return nullptr;
  if (Data().CollectionEventArtSets()->Get(record->eventArtSet) &&
      m_game.m_rewardDistributors->Get(dataSet->rewardDistributor))
    return EventDepotController::Create(reference);
  engine::LogWarning("Trying to create event {} with null parameters!", reference);
  return nullptr;
}

void CollectionEvents::DownloadAssetBundles() {
  for (auto& event : GetEvents())
    if (event->GetIteration() >= 0) event->DownloadAssetBundles();
}

std::vector<BatchableOperation> CollectionEvents::SignalBroadcasted(const Signal& signal) {
  const auto* added = dynamic_cast<const AddedToCollectionSignal*>(&signal);
  const auto event = added ? Get(added->m_collectionAddedTo) : nullptr;
  if (!event || !event->IsResourceActive() || !event->HasUserLeaderboard()) return {};
  return {LeaderboardBatchableOperation{
      m_game.GetUserID(), m_game.GetScoreboardUserData(), added->m_amountAdded,
      std::make_shared<LeaderboardDefinition>(event->GetUserLeaderboard().m_leaderboard)}};
}
