/*
 * Joins mastery records with stages and, when fresh tables come in, converts the pieces a player
 * holds to new totals. CheckMigration compares the mastery that each mode names with the notes on
 * one inventory item, and gathers the differences for a single transaction at the end.
 */
#include "stages/StageMasteries.h"

#include <cmath>

#include "economy/inventory/InventoryController.h"
#include "engine/base/Numbers.h"

StageMastery StageMasteries::Get(const std::string& reference, const RDStage& stage) const {
  return {Data().StageMasteries_2_1->Get(reference).get(), stage, *m_inventory};
}

// Rounds up in the player's favour, up to the new total: 3 of 10 become 2.5 * 3 = 7.5, so 8 of 25.
// Without an old total there is no share to keep, and the pieces are just capped.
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
    const std::string wanted = mode->masteryReference;
    const std::string version = "mastery_version_" + mode->reference, scaled = "mastery_scaled_" + mode->reference;
    // A mode without a note counts as standard_mastery. The test below reads the note without that
    // default, so it needs one that was really written.
    const std::string oldReference = record->GetTraitString(version, "standard_mastery");
    const std::string lastScaled = record->GetTraitString(scaled);
    if (lastScaled.empty() && record->GetTraitString(version) == wanted)
      record->SetItemTrait(scaled, wanted);  // that was done before there were notes
    if (oldReference == wanted) continue;
    // The pieces already have this scale and only the version note differs. Going on would apply
    // the ratio a second time.
    if (lastScaled == wanted) {
      record->SetItemTrait(version, wanted);
      continue;
    }
    // A mode that no stage uses gets no note, so it is still converted once a stage does.
    bool isPlayed = false, isScaled = false;
    for (auto& stage : stages) {
      if (stage->mode != mode->reference) continue;
      isPlayed = true;
      const auto newMastery = Get(wanted, *stage);
      for (auto& [item, oldTier] : Get(oldReference, *stage).m_masteryObjects) {
        const auto* object = newMastery.GetMasteryItem(item);
        if (!object) continue;
        isScaled = true;
        const int held = inventory.QuantityOfItem(item);
        // Set and not added, so an item that turns up in two stages isn't changed twice.
        changes[item] = MigratePieces(held, oldTier.totalPieces, object->tier.totalPieces) - held;
      }
    }
    if (isPlayed) record->SetItemTrait(version, wanted);
    if (isScaled) record->SetItemTrait(scaled, wanted);
  }
  inventory.Transaction(changes, "mastery_migration", "migration");
}
