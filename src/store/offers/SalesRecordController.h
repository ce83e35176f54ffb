// Which offers the player was made, until when they stand, and how often he took them. That lies in thirty numbered
// slots of an inventory item, so it holds on all his devices. Only when he last looked at one is the device's own.
//
//   if (auto record = salesRecords->GetExistingSalesRecord("special_offers")) record->GetViewExpiry() ...
#pragma once
#include <optional>
#include <vector>

#include "core/VexoController.h"
#include "economy/inventory/Item.h"

class CasualGame;
class Sale;

// One slot. All times are Unix seconds.
class SalesRecordV2 {
 public:
  SalesRecordV2(int index, std::shared_ptr<Item> recordHolder, int& popupViews)
      : m_index(std::to_string(index)), m_recordHolder(std::move(recordHolder)), m_popupViews(popupViews) {}

  std::string GetOfferSetReference() const { return m_recordHolder->GetTraitString(m_index + kOfferSet); }
  int GetOfferIndex() const { return m_recordHolder->GetTraitInt(m_index + kOfferIndex, -1); }
  std::string GetSaleReference() const { return m_recordHolder->GetTraitString(m_index + kSale); }
  int GetStart() const { return m_recordHolder->GetTraitInt(m_index + kStart); }  // 0 in records of older games
  int GetRecordExpiry() const { return m_recordHolder->GetTraitInt(m_index + kRecordExpiry); }
  int GetViewExpiry() const { return m_recordHolder->GetTraitInt(m_index + kViewExpiry); }
  int GetPurchaseCount() const { return m_recordHolder->GetTraitInt(m_index + kPurchaseCount); }
  std::string GetTriggerSource() const { return m_recordHolder->GetTraitString(m_index + kTriggerSource); }
  int GetLastViewedTime() const;
  int GetPopupViewCount() const { return m_popupViews; }  // since the last load of data

 private:
  friend class SalesRecordController;
  static constexpr const char *kOfferSet = "_offer_set_reference", *kOfferIndex = "_offer_index",
                              *kSale = "_sale_reference", *kRecordExpiry = "_record_expiry",
                              *kViewExpiry = "_view_expiry", *kPurchaseCount = "_purchase_count",
                              *kTriggerSource = "_trigger_source", *kLastViewed = "_sale_last_viewed_time_v2",
                              *kWaiting = "_waiting_purchases", *kStart = "_start";
  void Set(const char* trait, engine::JsonValue value) {
    m_recordHolder->SetItemTrait(m_index + trait, std::move(value));
  }
  void SetPurchases(int count, int waiting) {
    Set(kPurchaseCount, count);
    if (waiting != GetWaitingPurchases()) Set(kWaiting, waiting);
  }
  int GetWaitingPurchases() const { return m_recordHolder->GetTraitInt(m_index + kWaiting); }
  void SetViews(int popupViews, int lastViewedTime);

  std::string m_index;
  std::shared_ptr<Item> m_recordHolder;
  int& m_popupViews;
};

class SalesRecordController : public VexoController {
 public:
  static constexpr const char* SALES_RECORDS_ITEM = "sales_records_V2";
  static constexpr int MAX_ALLOWABLE_SALES_RECORDS = 30;

  explicit SalesRecordController(CasualGame& game) : m_game(game) {}
  void OnDataUpdated() override;
  bool IsInitialized() const { return m_salesRecordHolder != nullptr; }

  // That of a set of offers, as long as it lasts.
  std::optional<SalesRecordV2> GetExistingSalesRecord(const std::string& offerSet);
  std::vector<SalesRecordV2> GetActiveRecords(const std::string& source = "");  // of one source, or of all

  // False when all slots are taken, or when the offer would be over already.
  bool ReserveSalesRecord(const std::string& offerSet, int offerIndex, const Sale& sale, int viewEndTime,
                          int recordExpiryTime, const std::string& source);
  // Goes on to another offer of the set, which nobody has bought yet. Without a sale the set is through.
  void UpdateSaleOnRecord(const std::string& offerSet, int offerIndex, const Sale* sale, int viewExpiry);
  void RecordSaleView(const std::string& offerSet);
  // One that still waits for its payment counts as well, and doesn't count again when it is granted at last.
  void AddPurchase(const std::string& offerSet, bool isWaiting = false);
  void AddLatePurchase(const std::string& offerSet);

 private:
  SalesRecordV2 Record(int index) { return {index, m_salesRecordHolder, m_popupViews[std::size_t(index)]}; }
  std::optional<SalesRecordV2> GetEmptySalesRecord();
  bool IsOver(const SalesRecordV2& record) const;

  CasualGame& m_game;
  std::shared_ptr<Item> m_salesRecordHolder;  // none while the inventory isn't ready
  std::vector<int> m_popupViews;
};
