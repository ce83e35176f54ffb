/*
 * Keeps offer records in the slots of one inventory item, each field a trait whose name starts
 * with the slot number. OnDataUpdated fetches that item and must run before a slot is touched.
 * ReserveSalesRecord fills a free slot; the later calls name an offer set, find its active record
 * by a scan and write straight through to the item, or do nothing when there is none.
 */
#include "store/offers/SalesRecordController.h"

#include <algorithm>

#include "core/CasualGame.h"
#include "core/web/VexoTimeController.h"
#include "economy/inventory/InventoryController.h"
#include "engine/platform/Settings.h"
#include "refdata/CasualDataStoreModel.h"
#include "store/offers/Sale.h"

int SalesRecordV2::GetLastViewedTime() const { return engine::DeviceSettings().GetInt(m_index + kLastViewed); }

// The popup count goes through a reference into the controller's m_popupViews, so copies of a
// record share it. The time is kept by slot number, not by offer set, so a reused slot has to be
// reset.
void SalesRecordV2::SetViews(int popupViews, int lastViewedTime) {
  m_popupViews = popupViews;
  engine::DeviceSettings().SetInt(m_index + kLastViewed, lastViewedTime);
}

void SalesRecordController::OnDataUpdated() {
  m_salesRecordHolder = m_game.m_inventory->GetItem(SALES_RECORDS_ITEM);
  m_popupViews.assign(MAX_ALLOWABLE_SALES_RECORDS, 0);
}

// The expiry itself no longer counts: a record that expires at 1000 is over when the clock shows
// 1000.
bool SalesRecordController::IsOver(const SalesRecordV2& record) const {
  return record.GetRecordExpiry() <= m_game.GetTime() || m_game.m_time->LiesAhead(record.GetStart());
}

std::vector<SalesRecordV2> SalesRecordController::GetActiveRecords(const std::string& source) {
  std::vector<SalesRecordV2> records;
  // Without the item the list stays empty, so lookups built on it find nothing instead of reading
  // a missing slot.
  for (int index = 0; IsInitialized() && index < MAX_ALLOWABLE_SALES_RECORDS; ++index) {
    auto record = Record(index);
    if (!IsOver(record) && !record.GetOfferSetReference().empty() &&
        (source.empty() || record.GetTriggerSource() == source))
      records.push_back(std::move(record));
  }
  return records;
}

std::optional<SalesRecordV2> SalesRecordController::GetExistingSalesRecord(const std::string& offerSet) {
  for (auto& record : GetActiveRecords())
    if (record.GetOfferSetReference() == offerSet) return record;
  return {};
}

std::optional<SalesRecordV2> SalesRecordController::GetEmptySalesRecord() {
  const auto sets = m_game.CasualData()->DynamicOfferSets();
  for (int index = 0; index < MAX_ALLOWABLE_SALES_RECORDS; ++index) {
    auto record = Record(index);
    // A slot is free too when its offer set has left the data, even if its time isn't up.
    if (IsOver(record) || !sets || !sets->Get(record.GetOfferSetReference())) return record;
  }
  return {};
}

bool SalesRecordController::ReserveSalesRecord(const std::string& offerSet, int offerIndex, const Sale& sale,
                                               int viewEndTime, int recordExpiryTime, const std::string& source) {
  // IsInitialized has to be asked first, since GetEmptySalesRecord reads the slots without
  // checking.
  if (!IsInitialized() || m_game.GetTime() >= viewEndTime) return false;
  auto record = GetEmptySalesRecord();
  if (!record) return false;
  record->Set(SalesRecordV2::kOfferSet, offerSet);
  record->Set(SalesRecordV2::kSale, sale.Reference());
  record->Set(SalesRecordV2::kOfferIndex, offerIndex);
  record->SetPurchases(0, 0);
  record->Set(SalesRecordV2::kStart, m_game.GetTime());
  record->Set(SalesRecordV2::kViewExpiry, viewEndTime);
  record->Set(SalesRecordV2::kRecordExpiry, recordExpiryTime);
  record->Set(SalesRecordV2::kTriggerSource, source);
  record->SetViews(0, 0);
  return true;
}

void SalesRecordController::UpdateSaleOnRecord(const std::string& offerSet, int offerIndex, const Sale* sale,
                                               int viewExpiry) {
  auto record = GetExistingSalesRecord(offerSet);
  if (!record) return;
  record->Set(SalesRecordV2::kOfferIndex, offerIndex);
  record->SetPurchases(0, 0);
  // Without a sale, the old sale, view expiry and views stay as they were.
  if (!sale) return;
  record->Set(SalesRecordV2::kSale, sale->Reference());
  record->Set(SalesRecordV2::kViewExpiry, viewExpiry);
  record->SetViews(0, 0);
}

void SalesRecordController::RecordSaleView(const std::string& offerSet) {
  if (auto record = GetExistingSalesRecord(offerSet))
    record->SetViews(record->GetPopupViewCount() + 1, m_game.GetTime());
}

void SalesRecordController::AddPurchase(const std::string& offerSet, bool isWaiting) {
  if (auto record = GetExistingSalesRecord(offerSet))
    record->SetPurchases(record->GetPurchaseCount() + 1, record->GetWaitingPurchases() + isWaiting);
}

void SalesRecordController::AddLatePurchase(const std::string& offerSet) {
  auto record = GetExistingSalesRecord(offerSet);
  if (!record) return;
  const int waiting = record->GetWaitingPurchases();
  // A purchase that waited was counted by AddPurchase already: 3 bought with 1 waiting becomes 3
  // and 0, while 3 with none waiting becomes 4 and 0.
  record->SetPurchases(record->GetPurchaseCount() + (waiting > 0 ? 0 : 1), std::max(0, waiting - 1));
}
