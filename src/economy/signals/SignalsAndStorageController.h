// The hub of the game's signals:
//
//   hub->BroadcastSignal(LevelUpSignal(12, 11));
//
// Every listener hears of it and answers with what shall be stored because of it: posts to leaderboards, changes of the
// inventory. All of that is noted before the broadcast returns, the leaderboards first. A change of the inventory is a
// signal of its own, so broadcasts may lie inside each other.
#pragma once
#include <concepts>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "core/VexoController.h"
#include "economy/signals/Signal.h"

class LeaderboardDefinition;
namespace Inventory {
class InventoryController;
}

struct LeaderboardBatchableOperation {
  std::string m_entityID;  // a player or a team
  std::string m_entityData;
  int m_value = 0;  // is added to the score
  std::shared_ptr<const LeaderboardDefinition> m_leaderboard;
};
struct InventoryBatchableOperation {
  std::string m_itemID;
  int m_value = 0;
  std::string m_eventName;
  std::string m_sourceSink;
};
using BatchableOperation = std::variant<LeaderboardBatchableOperation, InventoryBatchableOperation>;

class ISignalsAndStorageListener {
 public:
  virtual ~ISignalsAndStorageListener() = default;
  virtual std::vector<BatchableOperation> SignalBroadcasted(const Signal& signal) = 0;
};

// What the hub wants from the leaderboards.
class ILeaderboardPosts {
 public:
  virtual ~ILeaderboardPosts() = default;
  virtual bool CanPostToLeaderboards() = 0;
  // A definition that isn't valid is dropped.
  virtual void PostEvent(const LeaderboardDefinition& definition, const std::string& entityID,
                         const std::string& entityData, int value) = 0;
};

class SignalsAndStorageController : public VexoController {
 public:
  SignalsAndStorageController(ILeaderboardPosts* leaderboardController,
                              Inventory::InventoryController* inventoryController)
      : m_leaderboardController(leaderboardController), m_inventoryController(inventoryController) {}

  // Listeners are called in the order in which they registered, each once and for as long as it lives.
  template <std::derived_from<engine::Living> Listener>
  void RegisterListener(Listener* listener) {
    if (listener) Add({listener, listener});
  }
  void UnregisterListener(const ISignalsAndStorageListener* listener);
  void BroadcastSignal(const Signal& signal);

 private:
  struct Registered {
    ISignalsAndStorageListener* listener;
    engine::Handle<engine::Living> life;
  };
  void Add(Registered listener);
  void RunBatchedOperations(const std::vector<BatchableOperation>& operations);

  std::vector<Registered> m_listeners;
  ILeaderboardPosts* const m_leaderboardController;
  Inventory::InventoryController* const m_inventoryController;
};
