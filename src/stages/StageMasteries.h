#pragma once
#include "refdata/DepotController.h"
#include "refdata/LMDataStoreController.h"
#include "stages/StageMastery.h"

class StageMasteries : public DepotController {
 public:
  explicit StageMasteries(LMDataStoreController* dataStoreController)
      : DepotController(dataStoreController, kRecordName<RDStageMastery>), m_data(dataStoreController) {}

  StageMastery Get(const std::string& reference, const RDStage& stage) const;
  void OnDataUpdated() override { CheckMigration(); }

 private:
  // When new data changes how many pieces objects need, the player keeps the share of each that was reached.
  void CheckMigration();
  LMDataStoreController* const m_data;
};
