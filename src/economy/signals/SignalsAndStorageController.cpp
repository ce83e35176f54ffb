#include "economy/signals/SignalsAndStorageController.h"

#include <algorithm>

#include "economy/inventory/InventoryController.h"

void SignalsAndStorageController::RegisterListener(ISignalsAndStorageListener* listener) {
  if (listener && std::ranges::find(m_listeners, listener) == m_listeners.end()) m_listeners.push_back(listener);
}

void SignalsAndStorageController::UnregisterListener(ISignalsAndStorageListener* listener) {
  std::erase(m_listeners, listener);
}

void SignalsAndStorageController::BroadcastSignal(const Signal& signal) {
  std::vector<BatchableOperation> operations;
  for (auto* listener : std::vector(m_listeners))
    for (auto& operation : listener->SignalBroadcasted(signal)) operations.push_back(std::move(operation));
  RunBatchedOperations(operations);
}

void SignalsAndStorageController::RunBatchedOperations(const std::vector<BatchableOperation>& operations) {
  const auto isPost = [](auto& operation) { return std::holds_alternative<LeaderboardBatchableOperation>(operation); };
  const bool canPost = m_leaderboardController && std::ranges::any_of(operations, isPost) &&
                       m_leaderboardController->CanPostToLeaderboards();
  if (canPost)
    for (auto& operation : operations)
      if (auto* post = std::get_if<LeaderboardBatchableOperation>(&operation); post && post->m_leaderboard)
        m_leaderboardController->PostEvent(*post->m_leaderboard, post->m_entityID, post->m_entityData, post->m_value);
  for (auto& operation : operations)
    if (auto* change = std::get_if<InventoryBatchableOperation>(&operation))
      m_inventoryController->Transaction(change->m_itemID, change->m_value, change->m_eventName, change->m_sourceSink);
}
