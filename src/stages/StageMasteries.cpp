#include "stages/StageMasteries.h"

#include <cmath>

#include "economy/inventory/InventoryController.h"
#include "engine/base/Numbers.h"

StageMastery StageMasteries::Get(const std::string& reference, const RDStage& stage) const {
  return {Data().StageMasteries_2_1->Get(reference).get(), stage, *m_inventory};
}

static int MigratePieces(int held, int oldTotal, int newTotal) {
  if (oldTotal <= 0) return std::min(held, newTotal);
  const float share = float(newTotal) / float(oldTotal);
  return std::min(newTotal, engine::TruncateToInt(std::ceil(share * float(held))));
}

void StageMasteries::CheckMigration() {
  auto& inventory = *m_inventory;
  const auto record = inventory.GetItem<Item>("mastery_migration");
  if (!record) return;
  Inventory::InventoryController::Deltas changes;
  const auto stages = Data().Stages_2_1->GetDocuments();
  for (auto& mode : Data().StageModes_2_4->GetDocuments()) {
    const std::string trait = "mastery_version_" + mode->reference;
    const std::string oldReference = record->GetTraitString(trait, "standard_mastery");
    if (oldReference == mode->masteryReference) continue;
    bool isPlayed = false;
    for (auto& stage : stages) {
      if (stage->mode != mode->reference) continue;
      isPlayed = true;
      const auto newMastery = Get(mode->masteryReference, *stage);
      for (auto& [item, oldTier] : Get(oldReference, *stage).m_masteryObjects) {
        const auto* object = newMastery.GetMasteryItem(item);
        if (!object) continue;
        const int held = inventory.QuantityOfItem(item);
        changes[item] = MigratePieces(held, oldTier.totalPieces, object->tier.totalPieces) - held;
      }
    }
    if (isPlayed) record->SetItemTrait(trait, std::string(mode->masteryReference));
  }
  inventory.Transaction(changes, "mastery_migration", "migration");
}
