// Up to when results of scoreboards were handed out. It is saved with the player's items, together with the prizes, and
// comes along to his other devices. This device keeps a copy, which follows at the next start: were it written first, a
// game that ends before the items are saved would lose the prizes.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"

namespace Inventory {
class InventoryController;
}

void SaveScoreboardData(Inventory::InventoryController& inventory, const ScoreboardSaveData& data);
ScoreboardSaveData LoadScoreboardData(Inventory::InventoryController& inventory);
