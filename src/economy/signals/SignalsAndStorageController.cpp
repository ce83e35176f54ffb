/*
 * Passes a signal to the listeners and gathers the operations they answer with. Nothing is carried
 * out until the last listener has answered, so they all judge the signal before its own results
 * are stored. Then the leaderboard posts run, and the inventory changes after them.
 */
#include "economy/signals/SignalsAndStorageController.h"

#include <algorithm>

#include "economy/inventory/InventoryController.h"

void SignalsAndStorageController::Add(Registered listener) {
  // Dead entries go first: a new listener may lie at the address of a destroyed one, and the
  // search below would take it for already registered.
  std::erase_if(m_listeners, [](auto& known) { return !known.life; });
  if (std::ranges::find(m_listeners, listener.listener, &Registered::listener) != m_listeners.end()) return;
  m_listeners.push_back(std::move(listener));
}

void SignalsAndStorageController::UnregisterListener(const ISignalsAndStorageListener* listener) {
  std::erase_if(m_listeners, [&](auto& known) { return known.listener == listener; });
}

void SignalsAndStorageController::BroadcastSignal(const Signal& signal) {
  std::vector<BatchableOperation> operations;
  // Walks a copy, because a listener may register or unregister others while it answers. The
  // handle is checked just before each call, so one destroyed meanwhile is skipped.
  for (auto& [listener, life] : std::vector(m_listeners))
    if (life)
      for (auto& operation : listener->SignalBroadcasted(signal)) operations.push_back(std::move(operation));
  RunBatchedOperations(operations);
}

void SignalsAndStorageController::RunBatchedOperations(const std::vector<BatchableOperation>& operations) {
  const auto isPost = [](auto& operation) { return std::holds_alternative<LeaderboardBatchableOperation>(operation); };
  // The leaderboards are asked only when there is something to post. If they refuse, the posts are
  // dropped, but the inventory changes below still run.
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
