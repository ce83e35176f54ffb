/*
 * Keeps the numbered sales records within a limit. A data update looks for the item that holds
 * them, works out the limit, clears the slots beyond it and stores the limit in the item for the
 * next comparison. A slot's data lies in two places, the item's traits and the device settings,
 * both under its number.
 */
#include "store/catalogue/PurchaseProfiler.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "economy/inventory/MetadataItem.h"
#include "engine/platform/Settings.h"
#include "refdata/Features.h"
#include "refdata/GameSettings.h"

static constexpr const char* kLimit = "sales_records_limit";

// The feature switch is read on every call, whereas m_hasRecords dates from the last data update.
bool PurchaseProfiler::IsInitialized() const {
  return m_hasRecords && m_game.m_features->GetValue("new_lto_system_2017");
}

void PurchaseProfiler::OnDataUpdated() {
  auto records = m_game.m_inventory->GetItem<MetadataItem>(SALES_RECORDS_METADATA_ITEM_NAME);
  m_hasRecords = records != nullptr;
  if (!records) return;
  // The present limit is both the default and the upper bound, so it can only fall while this
  // object lives: from 10 a setting of 4 gives 4, and a later 8 leaves it at 4.
  m_maxAllowableSalesRecords = std::clamp(
      m_game.m_gameSettings->GetInt("max_sales_records", m_maxAllowableSalesRecords), 0, m_maxAllowableSalesRecords);
  const int before = records->GetTraitInt(kLimit);
  if (before == m_maxAllowableSalesRecords) return;
  // From 10 down to 6, slots 6 to 9 are cleared; when the stored limit was lower, none are.
  for (int index = m_maxAllowableSalesRecords; index < before; ++index) ClearSalesRecord(index);
  records->SetTraitValue(kLimit, std::to_string(m_maxAllowableSalesRecords));
}

void PurchaseProfiler::ClearSalesRecord(int index) {
  const std::string slot = std::to_string(index);
  auto records = m_game.m_inventory->GetItem<MetadataItem>(SALES_RECORDS_METADATA_ITEM_NAME);
  for (auto* trait :
       {"_dynamic_sale_item_reference", "_sale_item_reference", "_iteration", "_purchase_count", "_timer_end_time"})
    records->ClearTrait(slot + trait);
  auto& settings = engine::DeviceSettings();
  // The checks spare a slot without stored views a needless write.
  if (settings.Has(slot + "_sale_last_viewed_time")) settings.SetText(slot + "_sale_last_viewed_time", "");
  if (settings.GetInt(slot + "_sale_view_count") != 0) settings.SetInt(slot + "_sale_view_count", 0);
}
