#pragma once
#include <memory>
#include <optional>

#include "engine/base/OrderedMap.h"
#include "refdata/records/StageRecords.h"
#include "refdata/rewards/RewardGroup.h"

namespace Inventory {
class InventoryController;
}

// What can be collected in one stage: five stones, from common to legendary, and the final object.
class StageMastery {
 public:
  using ItemRarity = RDDauber::ItemRarity;
  struct MasteryObject {
    std::string ItemReference;  // its pieces in the inventory
    RDStageMastery::MasteryTier tier;
  };

  // Without a record, or with one that hasn't a tier for each of the stage's items, there is nothing to collect.
  StageMastery(const RDStageMastery* masteryData, const RDStage& stage,
               const Inventory::InventoryController& inventory);

  std::vector<MasteryObject> m_masteryObjects;
  const MasteryObject* GetMasteryItem(std::string_view itemReference) const;
  float GetStageMastery() const;  // 0 to 1: how much of the stones the player has
  // Pieces by item, each drawn by the weight of its object.
  engine::OrderedMap<std::string, int> RandomMasteryPieces(int quantity) const;

 private:
  const Inventory::InventoryController& m_inventory;
};

// What one round brought of one object.
struct MasteryTierProgressData {
  std::string tierReference;  // the item
  StageMastery::ItemRarity rarity{};
  int totalPieces = 0;
  int extraPieces = 0;                          // those of them that the object had no place for
  std::optional<RewardGroup> extraPieceReward;  // was paid for each of these
  int GetCoinPerExtraPiece() const;
};
