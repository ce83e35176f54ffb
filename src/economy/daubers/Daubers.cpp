/*
 * Builds daubers from their records and answers which there are and which the player owns.
 * Daubers::Get joins a record with its booster and its levels and keeps the result; the lookup by
 * type, the runtime item and the check before unlocking all go through it, so they share the same
 * objects. Ownership isn't kept here: it is the quantity of the item in the inventory, and
 * unlocking is a transaction of the game.
 */
#include "economy/daubers/Daubers.h"

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemView.h"
#include "economy/items/RewardTables.h"
#include "engine/base/Log.h"
#include "refdata/Features.h"

std::optional<DauberBooster> DauberBoosters::Get(const std::string& reference) const {
  auto record = Data().DauberBoosters_2_1->Get(reference);
  if (!record) return {};
  // Read before the return, which moves the record away.
  auto scaleSet = m_scaleSets->Get(record->scaleSet);
  return DauberBooster(std::move(record), std::move(scaleSet));
}

Daubers::Daubers(CasualGame& game, LMDataStoreController* dataStoreController, const DauberBoosters* gameModifiers)
    : LMDepotController(dataStoreController), m_game(game), m_gameModifiers(gameModifiers) {}

std::shared_ptr<const Dauber> Daubers::Get(const std::string& reference) {
  return m_dataCache.Get(reference, [&]() -> std::shared_ptr<Dauber> {
    auto record = Data().Daubers_2_1->Get(reference);
    if (!record) return nullptr;
    // Both stay empty while the feature is off. Since the dauber is kept, what counts is the
    // feature's value when it is first asked for.
    std::optional<DauberBooster> booster;
    std::optional<ScaleSet> levels;
    if (m_game.m_features->GetValue("dauberEffectFeature")) {
      if (!record->dauberBooster.empty()) booster = m_gameModifiers->Get(record->dauberBooster);
      if (!record->levelDefinition.empty()) levels = m_game.m_scaleSets->Get(record->levelDefinition);
    }
    return std::make_shared<Dauber>(std::move(record), *m_game.m_inventory, *m_game.m_rewardGroups, std::move(booster),
                                    std::move(levels));
  });
}

std::shared_ptr<const RuntimeItem> Daubers::GetRuntimeItem(const std::string& entityReference) {
  return Get(entityReference);
}

std::vector<std::shared_ptr<const Dauber>> Daubers::GetDaubersOfType(EDauberType type) {
  std::vector<std::shared_ptr<const Dauber>> daubers;
  for (auto& record : Data().Daubers_2_1->GetDocuments())
    if (record->type == type) daubers.push_back(Get(record->reference));
  return daubers;
}

// A reference without a record is refused here, so it never becomes a reward. Whether the player
// has the dauber already isn't asked.
void Daubers::UnlockDauber(const std::string& itemRef) {
  if (!Get(itemRef)) return engine::LogError("Dauber doesn't exist");
  RewardGroup piece;
  piece.AddReward(itemRef, 1);
  m_game.Transaction(piece, "dauber_awarded", itemRef);
}

// An item that is there with a quantity of 0 isn't owned. Without an inventory the answer is no,
// with a warning.
bool Daubers::OwnsDauber(const Inventory::InventoryController* inventory, const std::string& itemRef) {
  if (inventory) return inventory->QuantityOfItem(itemRef) > 0;
  engine::LogWarning("Not able to find dauber ownership; game instance not found");
  return false;
}
