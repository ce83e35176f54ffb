#pragma once
#include "refdata/LMDepotController.h"
#include "refdata/records/ItemRecords.h"

// What a new player starts with.
class InventoryDefaults : public LMDepotController<RDInventoryDefault> {
 public:
  using LMDepotController::LMDepotController;
  std::vector<std::shared_ptr<const RDInventoryDefault>> GetInventoryItems() const {
    return Data().InventoryDefaults_2_1->GetDocuments();
  }
};
