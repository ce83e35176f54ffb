/*
 * Makes the goal sets on first use, keeps them, and passes signals on to those that are active.
 * Signals arrive through the listener registered in the constructor, while Update looks for new
 * cycles from time to time, so that they also begin when no signal comes.
 */
#include "events/goals/GoalPoolSets.h"

#include "core/CasualGame.h"
#include "economy/gates/LevelGates.h"
#include "economy/inventory/InventoryController.h"

GoalPoolSets::GoalPoolSets(CasualGame& game, CasualDataStoreController* dataStoreController, ShowGoalNotice showNotice)
    : DepotController(dataStoreController, kRecordName<RDGoalPoolSet>),
      ShowNotice(std::move(showNotice)),
      m_game(game) {
  m_game.m_signalsAndStorageController->RegisterListener(this);
}

void GoalPoolSets::Update(float deltaTime) {
  constexpr float kSecondsBetweenChecks = 10;
  // Time adds up only once the inventory is ready, because the sum stands behind the first
  // condition.
  if (!m_game.m_inventory->IsReadyForUse() || (m_timeElapsed += deltaTime) < kSecondsBetweenChecks) return;
  m_timeElapsed = 0;
  for (auto& [reference, set] : m_goalPoolSets) set->LoadGoalsWhenDue();
}

std::shared_ptr<GoalPoolSet> GoalPoolSets::Get(const std::string& reference) {
  if (const auto* known = m_goalPoolSets.Find(reference)) return *known;
  const auto record = Data().GoalPoolSets()->Get(reference);
  if (!record) return nullptr;
  return m_goalPoolSets[reference] = std::make_shared<GoalPoolSet>(m_game, record, ShowNotice);
}

std::vector<std::shared_ptr<GoalPoolSet>> GoalPoolSets::GetActive() {
  std::vector<std::shared_ptr<GoalPoolSet>> active;
  if (!m_game.IsGameReady()) return active;
  for (auto& record : Data().GoalPoolSets()->GetDocuments())
    if (auto set = Get(record->reference); set->IsActive()) active.push_back(std::move(set));
  return active;
}

std::vector<BatchableOperation> GoalPoolSets::SignalBroadcasted(const Signal& signal) {
  // Signals that come before the gate is unlocked are dropped, not counted later.
  if (m_game.m_levelGates->IsUnlocked("goals"))
    for (auto& set : GetActive()) set->ProcessSignal(signal);
  return {};
}
