// All surprise boxes, and how one is bought.
//
//   if (auto box = boxes->Get("surprise_box")) auto pull = boxes->PurchaseGachaBox(*box);
#pragma once
#include "economy/inventory/InventoryController.h"
#include "economy/items/ItemView.h"
#include "refdata/DepotController.h"
#include "store/boxes/GachaBox.h"

struct GachaPull {
  GachaBox::Rolls results;
  std::vector<FinalizedReward> finalizedRewards;  // what the wallet got
};

class GachaBoxes : public DepotController {
 public:
  using Deltas = Inventory::InventoryController::Deltas;
  GachaBoxes(CasualGame& game, CasualDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDGachaBox>), m_game(game) {}

  // None also when the box names a segment of players that doesn't exist.
  std::shared_ptr<GachaBox> Get(const std::string& reference);

  // Draws, takes the price and grants. A pull without results has cost nothing: there was nothing in the box, or the
  // player can't pay. Without a transaction it only draws.
  GachaPull PurchaseGachaBox(GachaBox& box, bool transaction = true);
  // False, and the wait goes on, when the player can't pay for it.
  bool BuyoutCooldown(GachaBox& box, int cost);

  // With normalised weights, which add up to 100, these are the chances of one draw that nothing guarantees.
  static std::vector<GachaMember> GetGachaContent(const GachaBox& box, bool normalize);

  // Sums by item, in the order in which the items first came.
  static Deltas GachaResultsToDeltas(const GachaBox::Rolls& results);

 private:
  CasualGame& m_game;
  Kept<GachaBox, ForGood> m_cachedGachaBoxes;
};
