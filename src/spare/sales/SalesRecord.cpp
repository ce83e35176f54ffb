/*
 * Reads and writes the player's records of offered sales, each a numbered slot whose values lie
 * under its own prefix. What was sold, how often and until when is kept in an inventory item,
 * while the views are kept in the device's settings. Setters change the item without sending it,
 * which is left to the caller, as DynamicSaleItem::Purchase does.
 */
#include "spare/sales/SalesRecord.h"

#include "core/CasualGame.h"
#include "economy/inventory/InventoryController.h"
#include "engine/base/Text.h"
#include "engine/platform/Settings.h"
#include "store/catalogue/PurchaseProfiler.h"

using engine::DateTime;

static DateTime ReadTicks(const std::string& text, DateTime fallback) {
  const auto ticks = engine::ReadNumber<std::int64_t>(text);
  // The range is tested before a DateTime is made; missing, negative or too large numbers give the
  // fallback.
  return ticks && *ticks >= 0 && *ticks <= DateTime::Max().Ticks() ? DateTime(*ticks, DateTime::Kind::Utc) : fallback;
}

std::vector<SalesRecord> SalesRecord::GetAll(CasualGame& game) {
  std::vector<SalesRecord> records;
  if (!game.m_purchaseProfiler->IsInitialized()) return records;
  const auto item = game.m_inventory->GetItem<MetadataItem>(PurchaseProfiler::SALES_RECORDS_METADATA_ITEM_NAME);
  for (int i = 0; i < game.m_purchaseProfiler->GetMaxSalesRecords(); ++i) records.emplace_back(item, i);
  return records;
}

std::vector<SalesRecord> SalesRecord::GetActiveSalesRecords(CasualGame& game) {
  auto records = GetAll(game);
  // A slot without an end time reads as 1970 and so drops out here.
  std::erase_if(records, [&](auto& record) { return record.TimerEndTime() <= game.GetCurrentTime(); });
  return records;
}

DateTime SalesRecord::TimerEndTime() const {
  return ReadTicks(GetStringTrait("_timer_end_time"), DateTime::FromUnix(0));
}
int SalesRecord::ViewCount() const { return engine::DeviceSettings().GetInt(m_slot + "_sale_view_count"); }
DateTime SalesRecord::LastViewedTime() const {
  return ReadTicks(engine::DeviceSettings().GetText(m_slot + "_sale_last_viewed_time"), DateTime::Min());
}

void SalesRecord::SetSaleReference(const std::string& saleItem) {
  m_salesRecordsMetadataItem->SetTraitValue(m_slot + "_sale_item_reference", saleItem);
}

void SalesRecord::SetPurchaseCount(int count) {
  // Taking back a purchase can't bring the count below zero.
  m_salesRecordsMetadataItem->SetTraitValue(m_slot + "_purchase_count", std::to_string(std::max(0, count)));
}

void SalesRecord::AddView(DateTime now) {
  engine::DeviceSettings().SetInt(m_slot + "_sale_view_count", ViewCount() + 1);
  // Written as plain ticks, the form that ReadTicks takes back.
  engine::DeviceSettings().SetText(m_slot + "_sale_last_viewed_time", std::to_string(now.Ticks()));
}
