/*
 * Stores the time as the last claim time of one metadata item and mirrors it as JSON in the
 * device's settings. When loading, the item wins over the mirror, which is then rewritten to
 * match.
 */
#include "competition/scoreboards/ResultTime.h"

#include "core/JSONHelper.h"
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "engine/base/Log.h"
#include "engine/platform/Settings.h"

static constexpr const char *kSetting = "SBDATA", *kItem = "scoreboard_results";

static void KeepOnDevice(const ScoreboardSaveData& data) {
  engine::DeviceSettings().SetText(kSetting, JSONHelper::ToJson(data));
}

void SaveScoreboardData(Inventory::InventoryController& inventory, const ScoreboardSaveData& data) {
  const auto item = inventory.GetItem<MetadataItem>(kItem);
  if (!item) return engine::LogError("Cannot create scoreboard result item");
  item->SetLastClaimedAt(data.m_lastResultTime);
  inventory.Save();
}

ScoreboardSaveData LoadScoreboardData(Inventory::InventoryController& inventory) {
  auto data = JSONHelper::Parse<ScoreboardSaveData>(engine::DeviceSettings().GetText(kSetting));
  // Without the item, the device's copy is the answer.
  if (!inventory.HasItem(kItem)) return data;
  const auto item = inventory.GetItem<MetadataItem>(kItem);
  // An item without a claim time leaves the device's copy in force as well.
  if (const auto claimed = item ? item->LastClaimTime() : std::nullopt) {
    data.m_lastResultTime = *claimed;
    KeepOnDevice(data);
  }
  return data;
}
