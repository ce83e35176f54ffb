#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "refdata/records/ItemRecords.h"

// What a new player starts with.
class InventoryDefaults : public DepotController {
 public:
  explicit InventoryDefaults(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDInventoryDefault>), m_data(dataStoreController) {}
  std::vector<std::shared_ptr<const RDInventoryDefault>> GetInventoryItems() const {
    return m_data->Data().InventoryDefaults_2_1->GetDocuments();
  }

 private:
  LMDataStoreController* const m_data;
};
