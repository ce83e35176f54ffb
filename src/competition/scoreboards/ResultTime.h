// Up to when results of scoreboards were handed out. It lies on the device, and with the player's items, which come
// along to his other devices.
#pragma once
#include "competition/scoreboards/ScoreboardRecords.h"

namespace Inventory {
class InventoryController;
}

void SaveScoreboardData(Inventory::InventoryController& inventory, const ScoreboardSaveData& data);
ScoreboardSaveData LoadScoreboardData(Inventory::InventoryController& inventory);
