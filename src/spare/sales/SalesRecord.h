// What an older sale has come to for this player: a numbered slot of the item that PurchaseProfiler looks after, and
// what this device remembers of it. No new ones begin.
#pragma once
#include <optional>
#include <vector>

#include "economy/inventory/MetadataItem.h"
#include "engine/base/DateTime.h"

class CasualGame;

class SalesRecord {
 public:
  SalesRecord(std::shared_ptr<MetadataItem> item, int index)
      : m_salesRecordsMetadataItem(std::move(item)), m_slot(std::to_string(index)) {}
  static std::vector<SalesRecord> GetAll(CasualGame& game);                 // none while their feature is off
  static std::vector<SalesRecord> GetActiveSalesRecords(CasualGame& game);  // whose time isn't over

  std::string DynamicSaleReference() const { return GetStringTrait("_dynamic_sale_item_reference"); }
  std::string SaleReference() const { return GetStringTrait("_sale_item_reference"); }
  std::string LTOSetReference() const { return GetStringTrait("_lto_set_reference"); }
  int Iteration() const { return GetIntTrait("_iteration"); }
  int PurchaseCount() const { return GetIntTrait("_purchase_count"); }
  engine::DateTime TimerEndTime() const;
  int ViewCount() const;
  engine::DateTime LastViewedTime() const;
  int GetIndex() const { return std::stoi(m_slot); }
  std::string GetStringTrait(const std::string& trait) const {
    return m_salesRecordsMetadataItem->GetTraitString(m_slot + trait);
  }
  int GetIntTrait(const std::string& trait) const { return m_salesRecordsMetadataItem->GetTraitInt(m_slot + trait); }

  void SetSaleReference(const std::string& saleItem);
  void SetPurchaseCount(int count);
  void AddView(engine::DateTime now);

 private:
  std::shared_ptr<MetadataItem> m_salesRecordsMetadataItem;
  std::string m_slot;
};
