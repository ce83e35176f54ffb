// The records of older sales, in numbered slots of one item. As long as they can't be kept, the player's purchases
// aren't recorded either.
#pragma once
#include "core/VexoController.h"

class CasualGame;

class PurchaseProfiler : public VexoController {
 public:
  static constexpr const char* SALES_RECORDS_METADATA_ITEM_NAME = "sales_records";
  explicit PurchaseProfiler(CasualGame& game) : m_game(game) {}
  void OnDataUpdated() override;  // empties the slots above the number that the settings allow now
  bool IsInitialized() const;
  int GetMaxSalesRecords() const { return m_maxAllowableSalesRecords; }
  void ClearSalesRecord(int index);

 private:
  CasualGame& m_game;
  int m_maxAllowableSalesRecords = 10;
  bool m_hasRecords = false;
};
